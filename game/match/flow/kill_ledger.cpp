#include "game/match/flow/kill_ledger.h"

bool KillLedger::AddIfNew(const KillInfoAck& kill, bool ofAnEnemy) {
  const bool isCounted = ofAnEnemy && kill.kills > 0;  // some servers don't count
  if (deadPlayers.contains(kill.dead) || (isCounted && !counted.insert({kill.killer, kill.kills, kill.dead}).second))
    return false;
  deadPlayers.insert(kill.dead);
  return true;
}

bool KillLedger::IsIncluded(uint16_t killer, int kills) const {
  const auto found = included.find(killer);
  return kills > 0 && found != included.end() && kills <= found->second;
}

void KillLedger::ForgetPlayer(uint16_t user) {
  deadPlayers.erase(user);
  included.erase(user);
  std::erase_if(counted, [user](const auto& kill) { return std::get<0>(kill) == user; });
}
