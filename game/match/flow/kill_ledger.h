#pragma once
#include <map>
#include <set>
#include <tuple>

#include "messages/match.h"

// Makes each kill count once, although two servers report it and datagrams may arrive twice or late.
class KillLedger {
 public:
  bool AddIfNew(const KillInfoAck& kill, bool ofAnEnemy);
  void Revived(uint16_t user) { deadPlayers.erase(user); }
  // For a player who joins late: the score they receive already includes that many kills.
  void SetIncluded(uint16_t killer, int kills) { included[killer] = kills; }
  bool IsIncluded(uint16_t killer, int kills) const;
  void ForgetPlayer(uint16_t user);  // the next player with this id starts from zero

 private:
  std::set<uint16_t> deadPlayers;
  std::set<std::tuple<uint16_t, int, uint16_t>> counted;  // killer, the killer's count after the kill, dead enemy
  std::map<uint16_t, int> included;                       // by killer
};
