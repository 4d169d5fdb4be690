#pragma once
#include "game/engine.h"

struct Character;

// Reports the movement of the player's own character to the match server: ten times a second while anything changes, in
// the air and shortly after landing; then that it stands still.
class MoveReports {
 public:
  void Update(const Character& body);

 private:
  bool IsStill(const Character& body);
  void Send(const Character& body);
  glm::vec2 lastLook{0};  // degrees
  double lastInAirAt = -10, sentAt = -10;
  int standstillsSent = 0;
};
