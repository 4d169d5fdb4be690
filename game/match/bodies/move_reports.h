#pragma once
#include "game/engine.h"

struct Character;

// Tells the match's server how the player's own body moves: ten times a second while anything changes, in the air and
// shortly after it; then once more that it stands still.
class MoveReports {
 public:
  void Update(const Character& body);

 private:
  bool IsStill(const Character& body);
  void Send(const Character& body);
  glm::vec2 looked{0};  // degrees
  double flownAt = -10, sentAt = -10;
  int stillTold = 0;
};
