#pragma once
#include "game/engine.h"

// The sound of a body's steps on what it walks on. Who walks slowly or crouches is not heard.
class Footsteps {
 public:
  // pace: part of its full speed; weight: how much its weapon slows it down; volume: the player's own feet are softer
  void Walk(glm::vec3 at, int ground, float pace, float weight, float volume);
  void Fly() { untilNext = 0; }  // the first step after it is heard at once

 private:
  float untilNext = 0;  // seconds
};
