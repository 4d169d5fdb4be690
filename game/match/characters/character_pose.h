#pragma once
#include "engine/animation/animator.h"
#include "game/engine.h"

struct Character;

// Adjusts the animated pose of a character: the legs turn to where it walks, the chest to where it aims, and it leans
// with its speed.
struct CharacterPose : Component {
  void Flinch(glm::vec3 direction);    // of the hit
  glm::vec3 LastHitDirection() const;  // direction of the last hit; zero if it was too long ago

  void Created() override;
  void Enabled() override;
  void Frame() override;
  void LateFrame() override;

 private:
  void TurnLegs(float angle, bool isWalking, float seconds);
  void Lean(glm::vec3 movement, float seconds);
  void LowerAtWall(float seconds);
  Ref<Character> owner;
  Ref<Animator> animator;
  Ref<Object> spine, chest, head;
  std::array<Ref<Object>, 2> arms;
  float legYaw = 0, pitch = 0;             // degrees
  float lastYaw = 0;                       // yaw of the whole body in the last frame
  bool isStepping = false;                 // turning the feet on the spot to follow the chest
  float targetLowering = 0, lowering = 0;  // degrees that the weapon is lowered in front of a wall
  float aimShare = 1;                      // share of the aim that the chest follows; 0 on a ladder
  bool wasInAir = false;
  float kneeBend = 0;  // after a landing; 1 = fully bent
  glm::vec3 lean{0}, lastMovement{0};
  glm::vec3 flinch{0};   // degrees
  glm::vec3 lastHit{0};  // at full strength until a notice of death could have arrived
  double lastHitUntil = 0;
};
