#pragma once
#include "game/engine.h"

// A view of the practice range that turns when dragged, as far as the same movement would turn the player in a match.
struct LookTrial : Component {
  Ref<Object> view;
  float apart = 0;  // distance between the targets in the view
  void Begin(glm::vec2 at) { last = at; }
  void Drag(glm::vec2 at);

 private:
  glm::vec2 last{0};
};
