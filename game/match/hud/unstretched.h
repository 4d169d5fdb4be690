#pragma once
#include "game/engine.h"

// Keeps round elements round: undoes the stretching of the screen for everything in this object.
struct Unstretched : Component {
  static glm::vec2 Stretch();  // of this screen; 1 for the direction that isn't stretched
  void Created() override;
};
