#pragma once
#include "game/match/weapons/weapon.h"

// Effects at the muzzle of a gun.
struct Muzzle {
  static void Flash(const Weapon&, Object& muzzle);  // with the sound of the shot
  static void Trace(Object& muzzle, const std::vector<ShotHit>&);
};
