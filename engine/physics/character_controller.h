#pragma once
#include "collider.h"

namespace engine {

// An upright capsule that walks: it slides along what stops it, takes steps and slopes and holds on to the ground going
// down. Its measures may change each frame. To put it elsewhere, set the object's position.
//
// A ladder is a trigger that reaches the height of the platform it leads to. At its top a climber leaves and enters it
// several times within a tenth of a second: tell others only what has lasted.
class CharacterController : public Collider {
 public:
  float radius = .4f, height = 2;  // with both round ends
  float skinWidth = .02f;          // kept free around it
  float stepOffset = .35f, slopeLimit = 45;

  void Move(glm::vec3 by);  // gravity included
  bool IsGrounded() const { return grounded; }
  void Disabled() override;

 protected:
  std::shared_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;

 private:
  friend class Space;
  void Fit();
  bool grounded = false;
  glm::vec3 ground{0, 1, 0};
  float hanging = 0;    // seconds
  glm::vec2 shaped{0};  // the measures of its shape
};

}  // namespace engine
