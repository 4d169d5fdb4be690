#pragma once
#include "engine/physics/character_controller.h"
#include "engine/physics/physics.h"
#include "game/engine.h"
#include "game/match/bodies/footsteps.h"
#include "game/match/bodies/glide.h"
#include "game/match/bodies/move_reports.h"

struct Character;

// Moves a body: the player's own by the keys or the stick, others to where the server says they are.
struct PlayerMove : Component, TouchWatcher {
  float AimAngle = 0;  // of the look, in degrees; down is positive
  bool IsWalk = false;
  bool m_isLadder = false;
  // To its right and forwards: wanted, and as it has come to it; 1 is full speed.
  glm::vec3 m_InputDir{0}, m_currentDir{0};

  void Init();         // stands still
  void InputUpdate();  // the player's own
  void Jump();
  void OtherTick(glm::vec3 position, glm::vec3 angles, glm::vec3 direction);

  void Place();            // the body was put elsewhere
  glm::vec3 Pace() const;  // metres a second
  glm::vec3 LandsAt() const { return object().Position() - glm::vec3(0, isGround ? 0 : height, 0); }  // if it stops now

  bool IsGround() const { return isGround; }
  bool Climbs() const;  // a ladder; the player's own body
  bool IsFront() const { return m_InputDir.z > 0; }
  bool IsMove() const { return glm::dot(m_currentDir, m_currentDir) > .2f; }
  float GetWeight() const;
  float Speed() const;  // metres a second at full pace

  void Update();  // each frame, after the input
  void Created() override;
  void Enabled() override;
  void Entered(const Touch& touch) override;
  void Left(const Touch& touch) override;

 private:
  void Ease(float seconds);
  void Walk(float seconds);
  void TellLadder();
  void FeelGround();

  Ref<Character> owner;
  Ref<CharacterController> feet;
  Footsteps steps;
  Glide glide;
  MoveReports reports;
  int laddersTouched = 0;
  bool isGround = true;
  float climbRate = 0;  // metres a second, upwards
  float height = 0;     // above the ground; metres
  int groundLayer = 0;
  double jumpedAt = -10, ladderAt = -10;
};
