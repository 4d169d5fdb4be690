#pragma once
#include "game/engine.h"

// The stick that moves the body.
struct JoyStickUI : Component {
  glm::vec2 Direction{0};
  int isLeft = 1;  // the half of the screen on which a finger pulls it; 2: the right one
};
