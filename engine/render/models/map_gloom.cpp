/*
 * Finds how much light each cell of a grid lacks compared with the open parts of the map, and
 * blends between cells for single points. Find asks for the light of all points before it has them
 * answered together.
 */
#include "map_gloom.h"

#include <algorithm>

namespace engine {

constexpr float side = 2;  // of a cell, in metres

void MapGloom::Find(glm::vec3 from, glm::vec3 to, KnownLight& known) {
  least = {from.x, .2f, from.z};
  size = glm::ivec3(glm::ceil((to - least) / side));
  size.y = std::min(size.y, 4);
  lost.assign(size_t(size.x * size.y * size.z), 0);
  std::vector<uint32_t> points;
  for (int i = 0; i < int(lost.size()); ++i)
    for (float up : {1.f, -1.f}) {
      const glm::vec3 cell(i % size.x, i / size.x / size.z, i / size.x % size.z);
      points.push_back(known.Ask(least + (cell + .5f) * side, {0, up, 0}));
    }
  known.Answer();
  for (size_t i = 0; i < points.size(); ++i) {
    const glm::vec3 light = known.Of(points[i]).light;
    // For now, `lost` holds the brightness of the cell, the sum of its light from above and below.
    // The last loop turns it into the loss.
    lost[i / 2] += glm::dot(light * light, glm::vec3(MapLight::brightest / 2));
  }
  const float open = *std::max_element(lost.begin(), lost.end()) * .6f;
  // With a brightest cell of 2, `open` is 1.2: a cell with 1 loses .17, and no cell loses more
  // than .25.
  for (float& l : lost) l = std::clamp(1 - l / open, 0.f, .25f);
}

float MapGloom::In(glm::ivec3 cell) const {
  // Points outside the grid get the value of the nearest cell at its edge.
  const glm::ivec3 c = glm::clamp(cell, glm::ivec3(0), size - 1);
  return lost[size_t((c.y * size.z + c.z) * size.x + c.x)];
}
float MapGloom::At(glm::vec3 point) const {
  if (lost.empty()) return 0;
  const glm::vec3 p = (point - least) / side - .5f, f = p - glm::floor(p);
  const glm::ivec3 c = glm::floor(p);
  auto row = [&](int y, int z) { return glm::mix(In(c + glm::ivec3(0, y, z)), In(c + glm::ivec3(1, y, z)), f.x); };
  return glm::mix(glm::mix(row(0, 0), row(0, 1), f.z), glm::mix(row(1, 0), row(1, 1), f.z), f.y);
}

}  // namespace engine
