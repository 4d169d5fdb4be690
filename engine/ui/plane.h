#pragma once
#include <glm/glm.hpp>

#include "engine/core/object.h"

namespace engine {

// A rectangle, in the units of its plane.
struct Box {
  float left = -1e9f, bottom = -1e9f, right = 1e9f, top = 1e9f;

  glm::vec2 Size() const { return {right - left, top - bottom}; }
  glm::vec2 Centre() const { return {(left + right) / 2, (bottom + top) / 2}; }
  bool Has(glm::vec2 p) const { return p.x >= left && p.x <= right && p.y >= bottom && p.y <= top; }
  bool Overlaps(const Box& o) const { return left < o.right && o.left < right && bottom < o.top && o.bottom < top; }
  Box Intersection(const Box& o) const {
    return {std::max(left, o.left), std::max(bottom, o.bottom), std::min(right, o.right), std::min(top, o.top)};
  }
  Box Joined(const Box& o) const {  // bounding box of both
    return {std::min(left, o.left), std::min(bottom, o.bottom), std::max(right, o.right), std::max(top, o.top)};
  }
};

// The plane of an element, in canvas coordinates.
struct Plane {
  glm::vec3 origin{0}, x{1, 0, 0}, y{0, 1, 0};

  glm::vec3 At(glm::vec2 p) const { return origin + x * p.x + y * p.y; }
  bool IsAligned() const { return x.x > 0 && y.y > 0 && x.y == 0 && x.z == 0 && y.x == 0 && y.z == 0; }
  bool IsSkewed() const;  // rotated inside a stretched parent, so that its axes aren't perpendicular
  Plane ForChild(const Object& element, glm::vec3 at) const;  // for a child at that position
  Box BoundingBox(const Box& box) const;                      // in the canvas
};

}  // namespace engine
