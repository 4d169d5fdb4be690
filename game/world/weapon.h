#pragma once
#include "game/frame/pooling.h"

// What hands hold. Its kind is how bodies hold it.
struct Weapon : Pooling {
  ENUM_IN(Kind, int, None, Rifle, Pistol, Knife, Grenade, Sniper, BaseballBat, DualSmg, Famas, GripRifle, Boltaction, Revolver,
          JapFlintlock, P90, Hatchet, Katana, Ots48k, Uzi, DualPistol)
  Kind WeaponType = Kind::None;
};
