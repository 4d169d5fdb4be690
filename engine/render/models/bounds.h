#pragma once
#include <glm/glm.hpp>

namespace engine {

// An axis-aligned bounding box.
struct Bounds {
  glm::vec3 centre{0}, half{0};

  bool operator==(const Bounds&) const = default;

  static Bounds Between(glm::vec3 min, glm::vec3 max) { return {(min + max) * .5f, (max - min) * .5f}; }
  float Radius() const { return glm::length(half); }
  // The bounding box of this box after the transformation.
  Bounds Transformed(const glm::mat4& m) const {
    const glm::mat3 axes(m);
    return {m * glm::vec4(centre, 1),
            glm::abs(axes[0]) * half.x + glm::abs(axes[1]) * half.y + glm::abs(axes[2]) * half.z};
  }
};

// The bounding box of everything that is added to it, by its corners.
struct Extent {
  glm::vec3 min{1e9f}, max{-1e9f};

  void Add(glm::vec3 point) {
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  void Add(const Bounds& bounds) {
    min = glm::min(min, bounds.centre - bounds.half);
    max = glm::max(max, bounds.centre + bounds.half);
  }
  bool IsEmpty() const { return min.x > max.x; }
  Bounds ToBounds() const { return Bounds::Between(min, max); }
};

}  // namespace engine
