#pragma once
#include "game/world/character.h"

// A grenade on its way, and what becomes of it.
struct ProjectileGrenade : Pooling {
  static void Create(glm::vec3 /*from*/, glm::vec3 /*velocity*/, const std::string& /*name*/, int /*damage*/, Character& /*thrower*/) {}

  struct Victim {
    Ref<Character> who;
    int value = 0;  // as of a shot
  };
  static void Bomb(Character* /*thrower*/, glm::vec3 /*at*/, const std::string& /*effect*/, const std::vector<Victim>&, GrenadeType) {}
};
