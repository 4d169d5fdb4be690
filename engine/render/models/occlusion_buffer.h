#pragma once
#include <span>
#include <vector>

#include "bounds.h"

namespace engine {

// Occlusion culling: finds out what is hidden behind the large triangles of a map. The processor rasterises them into a
// small depth buffer before anything is drawn. On request it also records which triangle is nearest.
class OcclusionBuffer {
 public:
  // The height can't exceed `maxHeight`.
  explicit OcclusionBuffer(glm::ivec2 size = {96, 54}) : width(size.x), height(size.y) {}
  void Begin(const glm::mat4& viewProjection, glm::vec3 eye);
  void Add(std::span<const glm::vec3> triangles, const glm::mat4& transform);  // three positions each
  bool Hides(const Bounds& bounds) const;                                      // bounds: in the world

  // Optional: records the number of the nearest triangle at each pixel.
  void NumberFrom(uint32_t next);  // the number of the next triangle; the following ones count up
  const std::vector<uint32_t>& NearestTriangles() const { return nearestTriangles; }
  static constexpr uint32_t nothing = ~0u;

 private:
  void Rasterise(const glm::vec4* vertices, int count, glm::vec3 inverseDepth);
  void FillRow(int y, float left, float right, glm::vec3 inverseDepth);
  static constexpr int maxHeight = 400;
  int width, height;

  glm::mat4 viewProjection{1};
  glm::vec3 eye{0};
  bool isEmpty = true;
  std::vector<float> inverseDepths;  // 1 / depth of the nearest triangle at each pixel; 0 = nothing
  uint32_t number = nothing;         // of the next triangle
  std::vector<uint32_t> nearestTriangles;
};

}  // namespace engine
