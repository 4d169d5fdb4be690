#pragma once
#include "game/engine.h"

struct Character;

// Reports the movement of the player's own character to the match server: ten times a second while anything changes, in
// the air and shortly after landing; then that it stands still, and again if the server doesn't know the final
// position.
class MoveReports {
 public:
  void Update(const Character& body);
  void Confirmed(const Character& body, glm::vec3 position);  // the last position that the server knows

 private:
  bool IsStill(const Character& body);
  void Send(const Character& body);
  glm::vec2 lastLook{0};  // degrees
  double lastInAirAt = -10, sentAt = -10;
  int standstillsSent = 0;
};
