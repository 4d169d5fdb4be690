#pragma once
#include "engine/core/type.h"

namespace engine {

// Lets the laws of motion move an object by its collider, the first one on it. All fields may change at any time and
// hold from the next physics step on. While kinematic, animation or code moves the object and its collider follows.
class RigidBody : public Component {
 public:
  bool kinematic = false;
  bool continuous = false;   // so fast that it would pass thin walls
  bool interpolated = true;  // shown between two steps, not jumping from one to the next
  float mass = 1, drag = 0, angularDrag = .05f, bounce = 0, friction = .6f;
  glm::vec3 velocity{0}, angularVelocity{0};  // radians a second

  void Enabled() override;
  void Disabled() override;

 private:
  friend class Space;
  struct Pose {
    glm::vec3 at{0};
    glm::quat turn{1, 0, 0, 0};
  };
  class Collider* collider = nullptr;
  Pose before, now;  // of the object, at the last two steps
};

// Holds a body to the next one above it, as a limb is held; the object's place is the pivot. Works while both move
// freely.
class Joint : public Component {
 public:
  // Degrees. At `bend` it is as easy as can be, turned about the object's x against that body; from there it swings to
  // both sides, and aside, and twists.
  float bend = 0, swing = 30, aside = 30, twist = 15;
  void Enabled() override;
  void Disabled() override;
};

}  // namespace engine
