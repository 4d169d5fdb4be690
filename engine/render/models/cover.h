#pragma once
#include <span>
#include <vector>

#include "bounds.h"

namespace engine {

// What a map's large faces hide need not be drawn. Before anything is, they are painted here, in a small picture that
// knows only how near each place is.
class Cover {
 public:
  void Begin(const glm::mat4& toPicture, glm::vec3 eye);
  void Add(std::span<const glm::vec3> faces, const glm::mat4& transform);  // three corners each
  bool Hides(const Bounds& bounds) const;                                  // in the world

 private:
  static constexpr int width = 320, height = 180;

  void Paint(const glm::vec4* corners, int count, glm::vec3 nearness);
  glm::mat4 toPicture{1};
  glm::vec3 eye{0};
  bool isEmpty = true;
  std::vector<float> nearest;  // one by the distance along the view
};

}  // namespace engine
