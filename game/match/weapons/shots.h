#pragma once
#include <span>

#include "game/match/bodies/player_camera.h"
#include "game/match/weapons/weapon.h"

// Shots, cuts included, go straight and at once. The player's own client finds what they hit and tells the match; when
// that answers, everybody does to the victims what it says.
struct Shots {
  static const std::vector<ShotHit>& Send(Weapon&, std::span<const PlayerCamera::Line>, float range);
  static Character* FindEnemy(const Character& shooter, float range);  // whom a shot would hit and who is seen
  static void Apply(const Weapon&, const std::vector<ShotHit>&, const std::string& shotWeapon);
};
