#pragma once
#include "game/match/weapons/weapon.h"

// What shots and cuts leave on what they hit.
struct Decals {
  static void Leave(const Weapon&, const ShotHit&);  // on walls, ground and water; nothing elsewhere
  static void Wound(const Weapon&, const ShotHit&, const Character& victim);
};
