#pragma once
#include "game/engine.h"

struct Character;

// The practice range and its dummies.
struct Training {
  static void Create(int count, const std::vector<Ref<Object>>& spawns);  // the first place is the player's own
  static void Died(Character& who);                                       // who comes back soon

  // In the first steps the player is led from one to the next, until he has hit enough.
  static constexpr int targets = 15, targetsToHit = 3;
  static inline int targetsDown = 0;
  static void BeginTutorial();
};
