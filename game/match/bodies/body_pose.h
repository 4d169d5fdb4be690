#pragma once
#include "engine/animation/animator.h"
#include "game/engine.h"

struct Character;

// How a body is seen to move: the legs go where it walks, the chest looks where it aims, and it leans into what it
// does.
struct BodyPose : Component {
  void Flinch(glm::vec3 away);  // from what has hit it
  glm::vec3 Shoved() const;     // by the last hit; 1, or nothing when that was long ago

  void Created() override;
  void Enabled() override;
  void Frame() override;
  void LateFrame() override;

 private:
  void TurnLegs(float towards, bool walks, float seconds);
  void Lean(glm::vec3 ahead, float seconds);
  void FeelWall(float seconds);
  Ref<Character> owner;
  Ref<Animator> animator;
  Ref<Object> spine, chest, head;
  std::array<Ref<Object>, 2> arms;
  float legYaw = 0, pitch = 0;             // degrees
  float lastYaw = 0;                       // the whole body's, a frame ago
  bool isStepping = false;                 // on the spot, after the chest
  float wantedLowering = 0, lowering = 0;  // of the weapon, before a wall; degrees
  float aimShare = 1;                      // that its chest follows: none on a ladder
  bool wasInAir = false;
  float kneeBend = 0;  // after a landing; 1: all the way down
  glm::vec3 lean{0}, lastPace{0};
  glm::vec3 flinch{0};    // degrees
  glm::vec3 lastBlow{0};  // whole until word of a death has come
  double lastBlowUntil = 0;
};
