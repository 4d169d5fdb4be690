#pragma once
#include <span>

#include "game/match/characters/player_camera.h"
#include "game/match/weapons/weapon.h"

// Shots and cuts hit immediately, along a straight line. The client of the shooter finds the hits and reports them to
// the match server. When that replies, every client applies the damage.
struct Shots {
  static const std::vector<ShotHit>& Send(Weapon&, std::span<const PlayerCamera::AimRay>, float range);
  static Character* FindEnemy(const Character& shooter, float range);  // the visible enemy that a shot would hit
  static void Apply(const Weapon&, const std::vector<ShotHit>&, const std::string& shotWeapon);
};
