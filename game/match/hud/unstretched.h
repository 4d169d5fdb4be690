#pragma once
#include "game/engine.h"

// What is round stays round: undoes the stretching of the screen for all that is in it.
struct Unstretched : Component {
  void Created() override;
};
