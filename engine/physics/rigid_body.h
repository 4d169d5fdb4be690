#pragma once
#include "engine/core/type.h"

namespace engine {

// Simulates the motion of an object by its first collider. All fields may change at any time and apply from the next
// physics step on. While kinematic, the object is moved by animation or code, and its collider follows.
class RigidBody : public Component {
 public:
  bool kinematic = false;
  bool continuous = false;   // for fast objects, which would pass through thin walls
  bool interpolated = true;  // drawn between the last two steps, for smooth motion
  float mass = 1, drag = 0, angularDrag = .05f, bounce = 0, friction = .6f;
  glm::vec3 velocity{0}, angularVelocity{0};  // in radians per second

  void Enabled() override;
  void Disabled() override;

 private:
  friend class Space;
  struct Transform {
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
  };
  class Collider* collider = nullptr;
  Transform before, now;  // of the object, at the last two steps
};

// A ragdoll joint between this object's body and the nearest one among its ancestors. The object's position is the
// pivot. Only works while both bodies are simulated.
class Joint : public Component {
 public:
  // Degrees. `bend` is the neutral angle about the object's x axis relative to the other body. The others limit the
  // deviation from it: `swing` about the same axis, `aside` to the sides and `twist` about the limb's length.
  float bend = 0, swing = 30, aside = 30, twist = 15;
  void Enabled() override;
  void Disabled() override;
};

}  // namespace engine
