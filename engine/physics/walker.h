#pragma once
#include <glm/glm.hpp>

class btConvexShape;

namespace engine {
class Object;

// Moves an upright capsule through the world's solid colliders.
class Walker {
 public:
  const btConvexShape& shape;
  const Object& self;  // its own colliders are ignored
  float halfHeight;
  float gap, maxStep;  // gap to obstacles; max height of a step
  float walkable;      // min y of the normal of a floor
  glm::vec3 feet;
  bool grounded;
  glm::vec3 ground;  // normal of the floor it stands on

  void Move(glm::vec3 by);

 private:
  struct Hit {
    glm::vec3 normal{0, 1, 0}, point{0};
  };
  // Returns the free distance along `by`; more than its length if nothing is in the way.
  float Cast(glm::vec3 from, glm::vec3 by, Hit& hit) const;
  glm::vec3 Slide(glm::vec3 at, glm::vec3 by) const;
  bool IsFloor(const Hit& hit) const;
  void Walk(glm::vec3 horizontal, bool walking);
  glm::vec3 StepUp(glm::vec3 horizontal, glm::vec3 reached) const;
  void Descend(float fall, bool walking);
};

}  // namespace engine
