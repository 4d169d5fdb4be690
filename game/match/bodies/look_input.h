#pragma once
#include "game/engine.h"

// How the player turns the view: with the mouse, a finger, or the device itself.
class LookInput {
 public:
  // Degrees at a speed of 1, when a finger has gone as far as the picture is high.
  static constexpr float ofHeight = 13;
  static float Speed();        // of mouse and finger, as the player has chosen it
  static float ScopedSpeed();  // part of that through a scope

  // Degrees of this frame, down and to the right. seen: part of the usual field of view; speed: of mouse and finger.
  glm::vec2 Take(float seen, bool scoped, float speed);

 private:
  static glm::vec2 ByMouse();
  static glm::vec2 ByFinger();
  static glm::vec2 ByDevice(bool scoped);
};
