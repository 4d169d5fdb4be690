#pragma once
#include "engine/animation/animator.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/rigid_body.h"
#include "game/engine.h"

// Lets a body fall as the laws of motion want it, and takes it up again.
struct Ragdoll : Component {
  void Fall(glm::vec3 velocity);
  void Rise();

  void Created() override;

 private:
  void Loosen(bool on);
  Ref<Animator> animator;
  Ref<CharacterController> feet;
  std::vector<Ref<RigidBody>> limbs;
  std::vector<Ref<Collider>> forms;
};
