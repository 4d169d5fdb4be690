#include "plane.h"

namespace engine {

Plane Plane::ForChild(const Object& o, glm::vec3 at) const {
  Plane child = *this;
  child.origin = At(glm::vec2(at));
  const bool isRotated = o.LocalRotation() != glm::quat(1, 0, 0, 0);
  if (at.z != 0 || isRotated) {
    const glm::vec3 z = glm::cross(x, y) / std::max(glm::length(x), 1e-6f);  // the normal, as long as the y axis
    child.origin += z * at.z;
    if (isRotated) {
      const glm::mat3 rotation = glm::mat3_cast(o.LocalRotation());
      child.x = x * rotation[0].x + y * rotation[0].y + z * rotation[0].z;
      child.y = x * rotation[1].x + y * rotation[1].y + z * rotation[1].z;
    }
  }
  const glm::vec3 scale = o.LocalScale();
  child.x *= scale.x;
  child.y *= scale.y;
  return child;
}
bool Plane::IsSkewed() const { return std::abs(glm::dot(x, y)) > .001f * glm::length(x) * glm::length(y); }
Box Plane::BoundingBox(const Box& b) const {
  glm::vec2 min(1e9f), max(-1e9f);
  for (glm::vec2 corner : {glm::vec2(b.left, b.bottom), {b.right, b.bottom}, {b.right, b.top}, {b.left, b.top}}) {
    const glm::vec2 p(At(corner));
    min = glm::min(min, p);
    max = glm::max(max, p);
  }
  return {min.x, min.y, max.x, max.y};
}
}  // namespace engine
