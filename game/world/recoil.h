#pragma once
#include "game/engine.h"

// How the player's shots throw up the weapon and scatter.
struct Recoil {
  float GetCross() const { return 0; }  // how far the crosshair opens
};
