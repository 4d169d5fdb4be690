#pragma once
#include "collider.h"

namespace engine {
class Walker;

// An upright capsule that walks: it slides along obstacles, climbs steps and slopes, and stays on the ground when
// walking downhill. Its dimensions may change each frame. To teleport it, set the object's position.
//
// A ladder is a trigger as high as the platform it leads to. At its top, a climber leaves and enters it several times
// within a tenth of a second, so only report states that have lasted for a moment.
class CharacterController : public Collider {
 public:
  float radius = .4f, height = 2;  // including both round ends
  float skinWidth = .02f;          // gap to obstacles
  float stepOffset = .35f, slopeLimit = 45;

  void Move(glm::vec3 by);  // the caller includes gravity
  bool IsGrounded() const { return grounded; }
  bool CanRise(float by, bool hasBegun, uint32_t layers);  // whether there is room above it to move up or to grow
  void Disabled() override;

 protected:
  std::shared_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;

 private:
  friend class Space;
  void UpdateShape();
  Walker MakeWalker();  // needs `impl`
  bool grounded = false;
  glm::vec3 ground{0, 1, 0};
  double freeAt = 0;         // when it was last not wedged
  glm::vec2 currentSize{0};  // radius and height of its current shape
};

}  // namespace engine
