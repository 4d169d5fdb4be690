#pragma once
#include "map_light.h"

namespace engine {

// How much darker than outdoors it is in each part of a map. Used for things that move. The space is divided into a
// grid of cells.
struct MapAmbientOcclusion {
  void Find(const Extent& extent, LightCache& cache);  // of the map
  float At(glm::vec3 position) const;                  // fraction of the sky's light that doesn't get there

  glm::vec3 origin{0};
  glm::ivec3 size{0};           // in cells
  std::vector<float> darkness;  // of each cell

 private:
  float AtCell(glm::ivec3 cell) const;
};

}  // namespace engine
