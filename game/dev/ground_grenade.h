#pragma once
#include "engine/audio/audio.h"
#include "engine/physics/physics.h"
#include "game/engine.h"

// Thrown: bounces, and after a while explodes or smokes.
struct GroundGrenade : Component, TouchWatcher {
  float fuse = 2.2f;  // seconds
  bool smokes = false;
  float reach = 7, damage = 130;
  Ref<AudioSource> bounce;

  void Throw(glm::vec3 velocity);
  void Touched(const Touch& touch) override;

 private:
  Routine Burn();
  void Explode();
};
