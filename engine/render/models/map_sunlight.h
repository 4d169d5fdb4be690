#pragma once
#include <span>

#include "map_triangles.h"

namespace engine {

// Where the solids of a map block the sun.
class MapShade {
 public:
  bool Hides(const Bounds& bounds) const;  // in full shade, so that it casts no shadow

  static constexpr int side = 256;
  glm::mat4 fromSun{1};         // from the world to cells of a square with that side, and metres from the sun
  std::vector<float> farthest;  // distance that sunlight reaches anywhere in each cell
};

// Finds the faces of a map that are fully in the sun or fully in the shade, which most of them are. They don't need the
// map of still shadows. `others` cast shadows, too, but don't belong to the map.
void FindSunlight(Model& map, glm::vec3 towardsSun, std::span<const MapPart> others = {});

}  // namespace engine
