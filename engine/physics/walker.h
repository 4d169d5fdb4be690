#pragma once
#include <glm/glm.hpp>

class btConvexShape;

namespace engine {
class Object;

// Takes an upright capsule through the solid world, one move after the other.
class Walker {
 public:
  const btConvexShape& shape;
  const Object& self;  // its own colliders do not stop it
  float half;          // from its middle to its feet
  float skin, step;    // kept free around it; how high it climbs
  float walkable;      // least y of the normal of what counts as floor
  glm::vec3 feet;
  bool grounded;
  glm::vec3 ground;  // normal of the floor it stands on

  void Move(glm::vec3 by);

 private:
  struct Hit {
    glm::vec3 normal{0, 1, 0}, point{0};
  };
  // The free way along `by`; more than its length when nothing is there.
  float Cast(glm::vec3 from, glm::vec3 by, Hit& hit) const;
  glm::vec3 Slide(glm::vec3 at, glm::vec3 by) const;
  bool IsFloor(const Hit& hit) const;
  void Walk(glm::vec3 flat, bool walking);
  glm::vec3 StepUp(glm::vec3 flat, glm::vec3 reached) const;
  void Descend(float fall, bool walking);
};

}  // namespace engine
