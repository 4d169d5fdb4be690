#pragma once
#include "game/match/weapons/weapon.h"

// A spent cartridge case: flies out of a weapon, falls, rings and lies on the ground for a while.
struct Cartridge : Effect {
  static void Eject(const Weapon&, const Object& port, float side);  // side: 1 right, -1 left

  void OnUpdate() override;

 private:
  void Fly(float seconds);
  glm::vec3 velocity{0}, spin{0};
  float ground = 0;
  bool isAtRest = false;
};
