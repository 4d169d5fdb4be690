#pragma once
#include "game/scenes/pooling.h"

// The body of a player, in a match and where it is looked at.
struct Character : Pooling {
  ENUM_IN(Gender, int, None, Man, Woman)
  Gender _Gender = Gender::None;
};
