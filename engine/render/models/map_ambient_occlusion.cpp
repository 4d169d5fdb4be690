/*
 * Measures how dark each cell of a coarse grid over the map is, and interpolates between cells for
 * any position. Find has to run first; until then, At returns 0.
 */
#include "map_ambient_occlusion.h"

#include <algorithm>

namespace engine {

constexpr float cellSize = 2;  // metres

void MapAmbientOcclusion::Find(const Extent& extent, LightCache& cache) {
  constexpr int maxHeight = 4;  // in cells; nothing moves higher up
  constexpr float maxDarkness = .25f;
  origin = {extent.min.x, .2f, extent.min.z};
  size = glm::ivec3(glm::ceil((extent.max - origin) / cellSize));
  size.y = std::min(size.y, maxHeight);
  const int count = size.x * size.y * size.z;
  std::vector<uint32_t> points;  // for each cell, its light from above and from below
  for (int i = 0; i < count; ++i) {
    const glm::vec3 cell(i % size.x, i / size.x / size.z, i / size.x % size.z);
    // x runs fastest, then z, then y. AtCell computes its index in the same order.
    for (float up : {1.f, -1.f}) points.push_back(cache.Request(origin + (cell + .5f) * cellSize, {0, up, 0}));
  }
  cache.Calculate();
  std::vector<float> brightness(size_t(count), 0);
  for (size_t i = 0; i < points.size(); ++i) {
    const glm::vec3 light = cache.Result(points[i]).light;
    // Results hold the square root of the light, so squaring gets it back. Points 2n and 2n + 1
    // both belong to cell n.
    brightness[i / 2] += glm::dot(light * light, glm::vec3(MapLight::brightest / 2));
  }
  const float outdoors = *std::max_element(brightness.begin(), brightness.end()) * .6f;
  darkness.clear();
  // If the brightest cell has 1, outdoors is .6: a cell with .5 gets a darkness of .17, and those
  // below .45 all get .25.
  for (float b : brightness) darkness.push_back(std::clamp(1 - b / outdoors, 0.f, maxDarkness));
}

float MapAmbientOcclusion::AtCell(glm::ivec3 cell) const {
  const glm::ivec3 c = glm::clamp(cell, glm::ivec3(0), size - 1);
  return darkness[size_t((c.y * size.z + c.z) * size.x + c.x)];
}
float MapAmbientOcclusion::At(glm::vec3 position) const {  // trilinear interpolation between the centres of the cells
  if (darkness.empty()) return 0;
  // Values belong to the centres of cells, hence the half: 3 m from the origin is 1, exactly the
  // centre of the second cell. Beyond the grid, AtCell repeats the outermost cells.
  const glm::vec3 p = (position - origin) / cellSize - .5f, part = p - glm::floor(p);
  const glm::ivec3 cell = glm::floor(p);
  auto alongX = [&](int y, int z) {
    return glm::mix(AtCell(cell + glm::ivec3(0, y, z)), AtCell(cell + glm::ivec3(1, y, z)), part.x);
  };
  return glm::mix(glm::mix(alongX(0, 0), alongX(0, 1), part.z), glm::mix(alongX(1, 0), alongX(1, 1), part.z), part.y);
}

}  // namespace engine
