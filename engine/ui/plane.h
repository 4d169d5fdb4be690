#pragma once
#include <glm/glm.hpp>

#include "engine/core/object.h"

namespace engine {

// A rectangle, in the units of its plane.
struct Box {
  float left = -1e9f, bottom = -1e9f, right = 1e9f, top = 1e9f;

  glm::vec2 Size() const { return {right - left, top - bottom}; }
  glm::vec2 Middle() const { return {(left + right) / 2, (bottom + top) / 2}; }
  bool Has(glm::vec2 p) const { return p.x >= left && p.x <= right && p.y >= bottom && p.y <= top; }
  bool Meets(const Box& o) const { return left < o.right && o.left < right && bottom < o.top && o.bottom < top; }
  Box Common(const Box& o) const {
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
  bool IsStraight() const { return x.x > 0 && y.y > 0 && x.y == 0 && x.z == 0 && y.x == 0 && y.z == 0; }
  bool Leans() const;  // skewed: rotated inside a stretched parent, so that its axes aren't perpendicular
  Plane Below(const Object& element, glm::vec3 at) const;  // of a child at that position
  Box Around(const Box& box) const;                        // bounding box in the canvas
};

}  // namespace engine
