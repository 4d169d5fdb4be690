#pragma once
#include "game/engine.h"

// The dummies of the practice range.
struct Training {
  static void Create(int count, const std::vector<Ref<Object>>& spawns);  // the first place is the player's own
};
