#pragma once
#include "game/match/weapons/weapon.h"

// Effects of shots and cuts on what they hit.
struct Decals {
  static void ShowImpact(const Weapon&, const ShotHit&);  // on walls, ground and water; no-op elsewhere
  static void Wound(const Weapon&, const ShotHit&, const Character& victim);
};
