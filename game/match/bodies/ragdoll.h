#pragma once
#include "engine/animation/animator.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/rigid_body.h"
#include "game/engine.h"

// Lets a body fall as the laws of motion want it, and takes it up again.
struct Ragdoll : Component {
  void Fall(glm::vec3 velocity, glm::vec3 shove);  // in metres a second; the shove of a hit, 1 at most
  void Rise();

  void Created() override;
  void LateFrame() override;

 private:
  void Loosen(bool on);
  void SetFree(bool on);  // its limbs
  void LetGo();
  void Settle();
  void Topple();
  void TurnWeapon();
  Ref<Animator> animator;
  Ref<RigidBody> chest;
  Ref<Object> grip;  // of the right hand
  glm::quat gripAtRest{1, 0, 0, 0};
  bool isFalling = false;
  double fellAt = 0;
  Ref<CharacterController> feet;
  std::vector<Ref<RigidBody>> limbs;
  std::vector<Ref<Collider>> forms;
};
