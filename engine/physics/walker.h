#pragma once
#include <glm/glm.hpp>

class btConvexShape;

namespace engine {
class Object;

// Moves an upright capsule through the world's solid colliders: a kinematic character controller. Lengths are in
// metres.
class Walker {
 public:
  const btConvexShape& shape;
  const Object& self;  // its own colliders are ignored
  float halfHeight;
  float gap, maxStep;  // gap to obstacles; max height of a step
  float walkable;      // min y of the normal of a floor
  glm::vec3 feet;
  bool grounded;
  glm::vec3 ground;       // normal of the floor it stands on
  bool isWedged = false;  // between steep surfaces, where it neither stands nor falls
  uint32_t layers = ~0u;  // of obstacles

  void Move(glm::vec3 displacement);
  bool CanRise(float distance, bool hasBegun) const;

 private:
  struct Hit {
    glm::vec3 normal{0, 1, 0}, point{0};
  };
  static constexpr float roundingError = 1e-4f;  // of normals, or a wall that it touches would stop its fall
  // Sweeps the capsule. Returns the free distance; more than the length of the displacement if nothing is in the way.
  float Cast(glm::vec3 from, glm::vec3 displacement, Hit& hit, float minFacing = roundingError) const;
  glm::vec3 Slide(glm::vec3 position, glm::vec3 displacement) const;  // returns the new position
  bool IsFloor(const Hit& hit) const;
  void Walk(glm::vec3 horizontal, bool isWalking);
  glm::vec3 StepUp(glm::vec3 horizontal, glm::vec3 reached) const;
  void Descend(float fall, bool isWalking);
  void SlideOff(glm::vec3 displacement, glm::vec3 normal);
};

}  // namespace engine
