#pragma once
#include "game/engine.h"

struct Character;

// Carries the weapon before the player's eyes: it lags behind the look, sinks with the steps and jumps back with each
// shot.
struct Hands : Component {
  Ref<Character> whose;  // none: the player's own

  void Hold(int weight);      // of the table
  void Kick(float strength);  // in degrees, as its INCLINE
  void LateFrame() override;

 private:
  void Follow(float seconds);
  float heavy = 0;               // 1: as heavy as can be carried
  float phase = 0, walks = 0;    // of the steps; how much of a run it is
  float back = 0;                // of the last shots
  float dip = 0, dips = 0;       // after a landing, in metres
  glm::vec2 looked{0}, sway{0};  // degrees
  glm::vec3 stood{0};            // where the body was
  float fell = 0;                // metres a second
};
