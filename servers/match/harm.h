// What weapons do to those in a match: never more than a weapon can, and only when its owner can have used it so.
#pragma once
#include <vector>

#include "servers/match/battle.h"

namespace servers {

class Harm {
 public:
  explicit Harm(Battle& battle) : battle(battle) {}

  void NoteThrow(Fighter& by, const ThrowGrenadeReq& grenade) const;

  // Tells everybody what it has left of the victims. Who has fallen is told later: clients must know of the hit first,
  // since it throws the body back.
  using Fallen = std::vector<KillInfoAck>;
  Fallen Judge(Fighter& by, const FireReq& shot);
  Fallen Judge(Fighter& by, const BombReq& burst);
  Fallen Judge(const Fighter& by, const DamageReq& poison);

 private:
  const WeaponRow* WeaponOf(const Fighter& fighter, const FireReq& shot) const;  // none: he can't have shot
  int MostDamage(const Fighter& by, const WeaponRow& weapon, const ShotHit& hit) const;
  template <class Fits>
  bool HasBeen(const Fighter& fighter, Fits fits) const;
  bool CanHaveSeen(const Fighter& by, const Fighter& victim, const ShotHit& hit) const;
  bool HasThrown(Fighter& by, const BombReq& burst) const;
  int MostDamage(const Fighter& by, const BombReq& burst, uint16_t victim) const;
  int Hurt(const KillInfoAck& news, int damage, Fallen& fallen) const;  // the health that is left

  Battle& battle;
};

}  // namespace servers
