#pragma once
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "game/match/characters/character.h"

// A grenade in flight. Every client simulates its own; the one of the thrower decides who is hit.
struct ProjectileGrenade : Pooling, CollisionListener {
  static void Create(glm::vec3 from, glm::vec3 velocity, const std::string& name, Character& thrower);

  struct Victim {
    Ref<Character> who;
    int hp = 0;  // like Hit::hp
  };
  static void Bomb(Character* thrower, glm::vec3 at, const std::string& effect, const std::vector<Victim>&,
                   GrenadeType);

  std::string EffectName;  // of its explosion
  GrenadeType _Type = GrenadeType::None;

  void Touched(const Collision&) override;
  void Entered(const Collision&) override;

 private:
  void Throw(glm::vec3 velocity);
  Routine BurnFuse(float seconds);
  Routine Poison();
  void Explode();
  std::vector<Victim> FindVictims() const;
  bool IsNamed(const char* grenade) const;

  Ref<Character> owner;
  RoutineHandle fuse;
  bool isUnderwater = false, hasExploded = false;
};
