#include "plane.h"

namespace engine {

Plane Plane::ForChild(const Object& o, glm::vec3 at) const {
  Plane p = *this;
  p.origin = At(glm::vec2(at));
  const bool turned = o.LocalRotation() != glm::quat(1, 0, 0, 0);
  if (at.z != 0 || turned) {
    const glm::vec3 z = glm::cross(x, y) / std::max(glm::length(x), 1e-6f);
    p.origin += z * at.z;
    if (turned) {
      const glm::mat3 r = glm::mat3_cast(o.LocalRotation());
      p.x = x * r[0].x + y * r[0].y + z * r[0].z;
      p.y = x * r[1].x + y * r[1].y + z * r[1].z;
    }
  }
  const glm::vec3 scale = o.LocalScale();
  p.x *= scale.x;
  p.y *= scale.y;
  return p;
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
