#pragma once
#include "game/engine.h"

// What the player looks through, and how it is painted.
struct Scope {
  size_t which = 0;  // of the screen's: the marksman's, which all have that lack one of their own
  Colour colour{1, 1, 1, 1};
};
Scope ScopeOf(const std::string& weapon);
