#include "map_ambient_occlusion.h"

#include <algorithm>

namespace engine {

constexpr float cellSize = 2;  // metres

void MapAmbientOcclusion::Find(glm::vec3 from, glm::vec3 to, LightCache& known) {
  origin = {from.x, .2f, from.z};
  size = glm::ivec3(glm::ceil((to - origin) / cellSize));
  size.y = std::min(size.y, 4);
  darkness.assign(size_t(size.x * size.y * size.z), 0);
  std::vector<uint32_t> points;
  for (int i = 0; i < int(darkness.size()); ++i)
    for (float up : {1.f, -1.f}) {
      const glm::vec3 cell(i % size.x, i / size.x / size.z, i / size.x % size.z);
      points.push_back(known.Request(origin + (cell + .5f) * cellSize, {0, up, 0}));
    }
  known.Calculate();
  for (size_t i = 0; i < points.size(); ++i) {
    const glm::vec3 light = known.Of(points[i]).light;
    darkness[i / 2] += glm::dot(light * light, glm::vec3(MapLight::brightest / 2));
  }
  const float open = *std::max_element(darkness.begin(), darkness.end()) * .6f;
  for (float& l : darkness) l = std::clamp(1 - l / open, 0.f, .25f);
}

float MapAmbientOcclusion::AtCell(glm::ivec3 cell) const {
  const glm::ivec3 c = glm::clamp(cell, glm::ivec3(0), size - 1);
  return darkness[size_t((c.y * size.z + c.z) * size.x + c.x)];
}
float MapAmbientOcclusion::At(glm::vec3 point) const {
  if (darkness.empty()) return 0;
  const glm::vec3 p = (point - origin) / cellSize - .5f, f = p - glm::floor(p);
  const glm::ivec3 c = glm::floor(p);
  auto row = [&](int y, int z) {
    return glm::mix(AtCell(c + glm::ivec3(0, y, z)), AtCell(c + glm::ivec3(1, y, z)), f.x);
  };
  return glm::mix(glm::mix(row(0, 0), row(0, 1), f.z), glm::mix(row(1, 0), row(1, 1), f.z), f.y);
}

}  // namespace engine
