#pragma once
#include "game/engine.h"

// Another player's body is told some ten times a second where it is; now and then such a word is late, lost, or
// overtaken by the next one. The body goes from point to point a little later, as much as the line makes necessary.
class Glide {
 public:
  // ahead: where it runs, in the world; speed: as fast as it can be, metres a second.
  void To(const Object& body, glm::vec3 point, float yaw, glm::vec3 ahead, float speed);
  void Step(Object& body);
  void Stop() { *this = {}; }

 private:
  struct Leg {
    glm::vec3 to{0};
    float yaw = 0, seconds = 0;
  };
  bool IsOvertaken(glm::vec3 way, glm::vec3 ahead);
  void Follow(float seconds);

  std::vector<Leg> legs;          // still to go
  glm::vec3 lastPoint{0}, at{0};  // that it was told, and how far it has come
  float lastYaw = 0, yaw = 0;     // degrees
  float longestDelay = 0;         // of messages; seconds
  double lastHeardAt = -10;
  bool moves = false, stands = true, jumps = false, dropped = false;
};
