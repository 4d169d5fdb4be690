#pragma once
#include "game/engine.h"

// The body of a player, in a match and where it is looked at.
struct Character : Component {
  ENUM_IN(Gender, int, None, Man, Woman)
  Gender _Gender = Gender::None;
};
