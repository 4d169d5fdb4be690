#pragma once
#include "game/engine.h"

// Keeps round elements round: undoes the stretching of the screen for everything in this object.
struct Unstretched : Component {
  void Created() override;
};
