#pragma once
#include "map_light.h"

namespace engine {

// How much darker than outdoors it is in each part of a map. Used for things that move.
struct MapAmbientOcclusion {
  void Find(glm::vec3 from, glm::vec3 to, LightCache& known);  // for the box between two corners of the map
  float At(glm::vec3 point) const;                             // fraction of the sky's light that doesn't get there

  glm::vec3 origin{0};
  glm::ivec3 size{0};           // in cells
  std::vector<float> darkness;  // of each cell

 private:
  float AtCell(glm::ivec3 cell) const;
};

}  // namespace engine
