#pragma once
#include <span>

#include "map_triangles.h"

namespace engine {

// Where the solids of a map block the sun, as a coarse depth map.
class MapShade {
 public:
  bool Hides(const Bounds& bounds) const;  // fully in the shade, so that it casts no shadow

  static constexpr int side = 256;  // in pixels
  glm::mat4 fromSun{1};             // from the world to pixels, and metres from the sun
  std::vector<float> farthest;      // distance that sunlight reaches anywhere in each pixel
};

// Finds the triangles of a map that are fully in the sun or fully in the shade, which most of them are. They don't need
// the shadow map of what stands still. `others` cast shadows, too, but don't belong to the map.
void FindSunlight(Model& map, glm::vec3 towardsSun, std::span<const MapPart> others = {});

}  // namespace engine
