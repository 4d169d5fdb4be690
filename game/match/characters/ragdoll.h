#pragma once
#include "engine/animation/animator.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/rigid_body.h"
#include "game/engine.h"

// Lets a dead body fall as a ragdoll, and hands it back to animation.
struct Ragdoll : Component {
  void Fall(glm::vec3 velocity, glm::vec3 shove);  // metres per second; direction of a hit, max length 1
  void Rise();

  void Created() override;
  void LateFrame() override;

 private:
  void SetFalling(bool on);
  void SetFree(bool on);  // its limbs
  void FreeStuckLimbs();
  void Settle();
  void Topple();
  void TurnWeapon();
  Ref<Animator> animator;
  Ref<RigidBody> chest;
  Ref<Object> grip;  // in the right hand
  glm::quat gripAtRest{1, 0, 0, 0};
  bool isFalling = false;
  double fellAt = 0;
  Ref<CharacterController> controller;
  std::vector<Ref<RigidBody>> limbs;
  std::vector<Ref<Collider>> colliders;
};
