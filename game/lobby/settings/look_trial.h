#pragma once
#include "game/engine.h"

// A view of the practice range, to be dragged: it turns as far as a finger, or the mouse, would turn the player.
struct LookTrial : Component {
  Ref<Object> view;  // its targets stand `apart`
  float apart = 0;
  void Begin(glm::vec2 at) { last = at; }
  void Drag(glm::vec2 at);

 private:
  glm::vec2 last{0};
};
