#pragma once
#include "map_light.h"

namespace engine {

// How much darker than outdoors it is in each part of a map. Used for things that move.
struct MapGloom {
  void Find(glm::vec3 from, glm::vec3 to, KnownLight& known);  // for the box between two corners of the map
  float At(glm::vec3 point) const;                             // fraction of the sky's light that doesn't get there

  glm::vec3 least{0};
  glm::ivec3 size{0};       // in cells
  std::vector<float> lost;  // of each cell

 private:
  float In(glm::ivec3 cell) const;
};

}  // namespace engine
