#pragma once
#include "game/engine.h"

// What hands hold. Its kind is how bodies hold it.
struct Weapon : Component {
  ENUM_IN(Kind, int, None, Rifle, Pistol, Knife, Grenade, Sniper, BaseballBat, DualSmg, Famas, GripRifle, Boltaction, Revolver,
          JapFlintlock, P90, Hatchet, Katana, Ots48k, Uzi, DualPistol)
  Kind WeaponType = Kind::None;
};

// One in each hand.
struct GunDual : Weapon {
  Maybe<Object> Left;
  void SetEnable(Ref<Object> leftHand);  // puts the left one there
};
