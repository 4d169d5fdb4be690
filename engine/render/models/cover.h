#pragma once
#include <span>
#include <vector>

#include "bounds.h"

namespace engine {

// What a map's large faces hide need not be drawn. Before anything is, they are painted here, in a small picture that
// knows only how near each place is, and if wanted which face that is.
class Cover {
 public:
  explicit Cover(glm::ivec2 size = {96, 54}) : width(size.x), height(size.y) {}  // at most `highest`
  void Begin(const glm::mat4& toPicture, glm::vec3 eye);
  void Add(std::span<const glm::vec3> faces, const glm::mat4& transform);  // three corners each
  bool Hides(const Bounds& bounds) const;                                  // in the world

  // For whoever wants to know what is seen: the number of each point's nearest face.
  void Number(uint32_t next);  // of the next face; each has one more than the last
  const std::vector<uint32_t>& Painted() const { return painted; }
  static constexpr uint32_t nothing = ~0u;

 private:
  void Paint(const glm::vec4* corners, int count, glm::vec3 nearness);
  static constexpr int highest = 400;
  int width, height;

  glm::mat4 toPicture{1};
  glm::vec3 eye{0};
  bool isEmpty = true;
  std::vector<float> nearest;  // one by the distance along the view
  uint32_t number = nothing;
  std::vector<uint32_t> painted;
};

}  // namespace engine
