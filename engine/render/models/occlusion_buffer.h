#pragma once
#include <span>
#include <vector>

#include "bounds.h"

namespace engine {

// Occlusion culling: finds out what is hidden behind the large faces of a map. They are rasterised into a small depth
// buffer before anything is drawn. On request it also records which face is nearest.
class OcclusionBuffer {
 public:
  // The height can't exceed `maxHeight`.
  explicit OcclusionBuffer(glm::ivec2 size = {96, 54}) : width(size.x), height(size.y) {}
  void Begin(const glm::mat4& toPicture, glm::vec3 eye);
  void Add(std::span<const glm::vec3> faces, const glm::mat4& transform);  // three corners each
  bool Hides(const Bounds& bounds) const;                                  // bounds: in the world

  // Optional: records the number of the nearest face at each pixel.
  void Number(uint32_t next);  // of the next face; the following ones count up
  const std::vector<uint32_t>& Painted() const { return painted; }
  static constexpr uint32_t nothing = ~0u;

 private:
  void Paint(const glm::vec4* corners, int count, glm::vec3 nearness);
  static constexpr int maxHeight = 400;
  int width, height;

  glm::mat4 toPicture{1};
  glm::vec3 eye{0};
  bool isEmpty = true;
  std::vector<float> nearest;  // 1 / distance along the view direction
  uint32_t number = nothing;
  std::vector<uint32_t> painted;
};

}  // namespace engine
