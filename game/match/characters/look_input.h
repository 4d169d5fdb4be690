#pragma once
#include "game/engine.h"

// Turns the view by mouse, touch or gyroscope.
class LookInput {
 public:
  // Degrees at speed 1 for a swipe across the height of the screen.
  static constexpr float degreesPerScreenHeight = 13;
  static float Speed();        // sensitivity of mouse and touch, as chosen by the player
  static float ScopedSpeed();  // factor for the view through a scope

  // Pitch and yaw of this frame in degrees.
  // fieldShare: current share of the usual field of view; speed: factor for mouse and touch.
  glm::vec2 Take(float fieldShare, bool scoped, float speed);

 private:
  static glm::vec2 ByMouse();
  static glm::vec2 ByFinger();
  static glm::vec2 ByDevice(bool scoped);
};
