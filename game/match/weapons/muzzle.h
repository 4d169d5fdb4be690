#pragma once
#include "game/match/weapons/weapon.h"

// What leaves a barrel beside the shot itself.
struct Muzzle {
  static void Flash(const Weapon&, Object& muzzle);  // and the sound of the shot
  static void Trace(Object& muzzle, const std::vector<ShotHit>&, bool mine);
};
