#pragma once
#include "map_triangles.h"
#include "numbering.h"

namespace engine {

// The light at a point of a triangle that has no vertex there.
struct LightSample {
  glm::vec3 position, shown;  // shown: its colour on the screen
};

// Chooses the light of vertices so that interpolation between them is as close as possible to the light of all samples.
// The levels of detail of a map share the light of their common vertices, so they look alike and take less space.
class FittedLight {
 public:
  void Fit(MapTriangles& triangles, const std::vector<std::vector<LightSample>>& samples);  // samples: by triangle

 private:
  struct Place {
    glm::ivec3 position;  // in units of 2 mm
    glm::i8vec3 normal;   // faces with the same one are lit continuously
    uint8_t kind;         // but not those that glow or are translucent
  };
  uint32_t PlaceOf(const MapTriangles& triangles, const MapTriangles::Vertex& vertex);
  Numbering<Place> places;
  std::vector<glm::vec3> lights;  // by place
};

}  // namespace engine
