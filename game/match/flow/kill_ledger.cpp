#include "game/match/flow/kill_ledger.h"

bool KillLedger::AddIfNew(const KillInfoAck& kill, bool ofAnEnemy) {
  const bool isCounted = ofAnEnemy && kill.kills > 0;  // some servers don't count
  if (deadPlayers.contains(kill.dead) || (isCounted && !counted.insert({kill.killer, kill.kills, kill.dead}).second))
    return false;
  deadPlayers.insert(kill.dead);
  return true;
}

void KillLedger::ForgetPlayer(uint16_t user) {
  deadPlayers.erase(user);
  std::erase_if(counted, [user](const auto& kill) { return std::get<0>(kill) == user; });
}
