#pragma once
#include "map_light.h"

namespace engine {

// How much darker than in the open each place of a map is, for what moves there.
struct MapGloom {
  void Find(glm::vec3 from, glm::vec3 to, KnownLight& known);  // between these corners of the map
  float At(glm::vec3 point) const;                             // part of the sky's light that is lost there

  glm::vec3 least{0};
  glm::ivec3 size{0};       // in cells
  std::vector<float> lost;  // in each

 private:
  float In(glm::ivec3 cell) const;
};

}  // namespace engine
