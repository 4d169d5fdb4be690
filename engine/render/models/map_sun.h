#pragma once
#include <span>

#include "map_faces.h"

namespace engine {

// Where a map's solids keep the sun away.
class MapShade {
 public:
  bool Hides(const Bounds& bounds) const;  // wholly: what stands there throws no shadow

  static constexpr int side = 256;
  glm::mat4 fromSun{1};         // to places in a square of that side, and metres from the sun
  std::vector<float> farthest;  // that the sun reaches anywhere in each place
};

// Works out which faces of a map lie wholly in the sun, and which wholly in the shade of others: the shadows of what
// stands still need not be looked up on them for each pixel. Most faces are one or the other. `others` throw shadows,
// too, but are no part of the map.
void FindSunlight(Model& map, glm::vec3 towardsSun, std::span<const MapPart> others = {});

}  // namespace engine
