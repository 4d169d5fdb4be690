#pragma once
#include "game/engine.h"

struct Character;

// Whom the player looks at from outside: himself when he has died, then the others, one after the other.
class Watching {
 public:
  Ref<Character> who;

  void Next(const std::vector<Ref<Character>>& among);
  void Place(Object& eye, float pitch, float yaw) const;  // behind him, before any wall
};
