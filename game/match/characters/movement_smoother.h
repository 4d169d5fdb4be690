#pragma once
#include "game/engine.h"

// Smooths the movement of other players. Their positions arrive some ten times a second, and some are late, lost or out
// of order. The character follows with a delay that adapts to the connection.
class MovementSmoother {
 public:
  // direction: of movement, in world space; speed: max speed in metres per second.
  void To(const Object& body, glm::vec3 point, float yaw, glm::vec3 direction, float speed);
  void Step(Object& body);
  void Stop() { *this = {}; }

 private:
  struct Segment {
    glm::vec3 to{0};
    float yaw = 0, seconds = 0;
  };
  bool IsOvertaken(glm::vec3 offset, glm::vec3 direction);
  void Advance(float seconds);

  std::vector<Segment> path;      // still to be covered
  glm::vec3 lastPoint{0}, at{0};  // last received position; position reached so far
  float lastYaw = 0, yaw = 0;     // degrees
  float maxDelay = 0;             // max recent delay of a message in seconds
  double lastReceivedAt = -10;
  bool isMoving = false, isStanding = true, isTeleported = false, wasOvertaken = false;
};
