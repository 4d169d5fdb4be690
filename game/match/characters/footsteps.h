#pragma once
#include "game/engine.h"

// Plays the sound of footsteps for the ground underneath. Walking slowly or crouching is silent.
class Footsteps {
 public:
  // pace: share of full speed; weight: speed factor of the held weapon; volume: lower for the player's own feet
  void Walk(glm::vec3 at, int ground, float pace, float weight, float volume);
  void Fly() { untilNext = 0; }  // the first step after landing is heard at once

 private:
  float untilNext = 0;  // seconds
};
