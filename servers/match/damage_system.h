// Damage. Limits what clients report to what the weapon can do and to how its owner can have used it.
#pragma once
#include <vector>

#include "servers/match/match_state.h"

namespace servers {

class DamageSystem {
 public:
  explicit DamageSystem(MatchState& state) : state(state) {}

  void RecordThrow(Fighter& by, const ThrowGrenadeReq& grenade) const;

  // These apply the damage and send everybody the victims' remaining health. The kills are returned, to be sent
  // afterwards: clients must receive the hit first, because it pushes the falling body.
  using Kills = std::vector<KillInfoAck>;
  Kills Apply(Fighter& by, const FireReq& shot);
  Kills Apply(Fighter& by, const BombReq& burst);
  Kills Apply(const Fighter& by, const DamageReq& poison);

 private:
  const WeaponRow* WeaponOf(const Fighter& fighter, const FireReq& shot) const;  // null if the shot is impossible
  int MaxDamage(const Fighter& by, const WeaponRow& weapon, const ShotHit& hit) const;
  template <class Fits>
  bool HasBeen(const Fighter& fighter, Fits fits) const;
  bool CanHaveSeen(const Fighter& by, const Fighter& victim, const ShotHit& hit) const;
  bool HasThrown(Fighter& by, const BombReq& burst) const;
  int MaxDamage(const Fighter& by, const BombReq& burst, uint16_t victim) const;
  int ApplyDamage(const KillInfoAck& kill, int damage, Kills& kills) const;  // returns the remaining health

  MatchState& state;
};

}  // namespace servers
