#pragma once
#include "game/engine.h"

// Smooths the movement of other players. Their positions arrive some ten times a second, and some are late, lost or out
// of order. The body follows with a delay that adapts to the connection.
class Glide {
 public:
  // ahead: direction of movement in world space; speed: max speed in metres per second.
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

  std::vector<Leg> legs;          // still to be covered
  glm::vec3 lastPoint{0}, at{0};  // last received position; position reached so far
  float lastYaw = 0, yaw = 0;     // degrees
  float longestDelay = 0;         // max recent delay of a message in seconds
  double lastHeardAt = -10;
  bool moves = false, stands = true, jumps = false, dropped = false;
};
