#pragma once
#include "game/engine.h"

struct Character;

// The practice range and its dummies.
struct Training {
  static void Create(int count, const std::vector<Ref<Object>>& spawns);  // the first spawn point is the player's own
  static void Died(Character& who);                                       // respawns the character after a few seconds

  // In the tutorial the player is led from target to target, until enough are hit.
  static constexpr int targets = 15, targetsToHit = 3;
  static inline int targetsDown = 0;
  static void BeginTutorial();
};
