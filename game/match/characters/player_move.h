#pragma once
#include "engine/physics/character_controller.h"
#include "engine/physics/physics.h"
#include "game/engine.h"
#include "game/match/characters/footsteps.h"
#include "game/match/characters/move_reports.h"
#include "game/match/characters/movement_smoother.h"

struct Character;

// Moves a character: the player's own by keys or joystick, others to the positions received from the server.
struct PlayerMove : Component, CollisionListener {
  float AimAngle = 0;  // pitch in degrees; positive is down
  bool IsWalk = false;
  bool m_isLadder = false;
  // To the right (x) and forward (z), wanted and current; 1 = full speed.
  glm::vec3 m_InputDir{0}, m_currentDir{0};

  void Init();         // stops moving
  void InputUpdate();  // own character only
  void Jump();
  void OwnTick(glm::vec3 position) { reports.Confirmed(*owner, position); }
  void OtherTick(glm::vec3 position, glm::vec3 angles, glm::vec3 direction);

  void Place();                // after a teleport
  glm::vec3 Velocity() const;  // velocity in metres per second
  // Where it lands if it stops now.
  glm::vec3 LandingPoint() const { return object().Position() - glm::vec3(0, isGround ? 0 : height, 0); }

  bool IsGround() const { return isGround; }
  bool IsClimbing() const;  // is on a ladder; own character only
  bool IsFront() const { return m_InputDir.z > 0; }
  bool IsMove() const { return glm::dot(m_currentDir, m_currentDir) > .2f; }
  float GetWeight() const;
  float Speed() const;  // metres per second at full pace

  void Update();  // each frame, after input
  void Created() override;
  void Enabled() override;
  void Entered(const Collision& touch) override;
  void Left(const Collision& touch) override;

 private:
  void Accelerate(float seconds);
  void Walk(float seconds);
  void ReportLadder();
  Routine SendLadderRepeatedly(bool on) const;
  void ProbeGround();

  Ref<Character> owner;
  Ref<CharacterController> controller;
  Ref<Object> shadow;  // on the ground, also where the sun casts none
  Footsteps footsteps;
  MovementSmoother smoother;
  MoveReports reports;
  int laddersTouched = 0;
  bool isGround = true;
  float verticalSpeed = 0;  // metres per second, upwards
  float height = 0;         // above ground; metres
  int groundLayer = 0;
  double jumpedAt = -10, ladderChangedAt = -10;
  RoutineHandle reportingLadder;
};
