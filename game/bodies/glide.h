#pragma once
#include "game/engine.h"

// Another player's body is told some ten times a second where it is. In between it goes on evenly, so that it arrives
// when the next message is due.
class Glide {
 public:
  void To(const Object& body, glm::vec3 place, float yaw);
  void Step(Object& body);
  void Stop() { left = 0; }

 private:
  glm::vec3 place{0}, velocity{0};
  float yaw = 0, turning = 0;  // degrees, and a second
  float left = 0;              // seconds until it is there
  float apart = .1f;           // seconds between two messages
  double toldAt = -1;
};
