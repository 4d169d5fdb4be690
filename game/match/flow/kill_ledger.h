#pragma once
#include <set>
#include <tuple>

#include "messages/match.h"

// Two servers tell of each kill, and datagrams come twice or late. It counts once.
class KillLedger {
 public:
  bool IsNews(const KillInfoAck& kill, bool ofAnEnemy);
  void Revived(uint16_t user) { fallen.erase(user); }
  void Gone(uint16_t user);  // whoever comes in his place begins at nothing

 private:
  std::set<uint16_t> fallen;
  std::set<std::tuple<uint16_t, int, uint16_t>> counted;  // killer, the count to which he has come, and the dead enemy
};
