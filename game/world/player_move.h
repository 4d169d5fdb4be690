#pragma once
#include "game/engine.h"

// Moves a body: the player's own by the keys and the stick, others to where the server says they are.
struct PlayerMove : Component {
  float AimAngle = 0;  // of the look, in degrees; down is positive
  bool IsWalk = false;
  bool m_isLadder = false;
  glm::vec3 m_currentDir{0};

  bool IsMove() const { return false; }
  bool IsFront() const { return false; }
  bool IsGround() const { return true; }

  void Init() {}
  void InputUpdate() {}
  void Jump() {}
  void OtherTick(glm::vec3 /*position*/, glm::vec3 /*angles*/, glm::vec3 /*direction*/) {}
};

struct PlayerSit : Component {
  bool IsSit = false;
  bool IsStand() const { return true; }  // there is room to stand
};
