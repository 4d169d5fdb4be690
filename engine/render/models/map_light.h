#pragma once
#include <memory>
#include <string>

#include "map_triangles.h"
#include "numbering.h"
#include "rays.h"

namespace engine {

// The lights of a map, which never change.
struct MapLamps {
  struct Lamp {
    glm::vec3 at, colour;
    float range;
  };
  glm::vec3 sun{0, 1, 0}, sunColour{0}, sky{0}, soil{0};
  std::vector<Lamp> lamps;
};

// Calculates the static light of a map: from the sky, from lamps, and reflected by what is near. Sunlight has dynamic
// shadows, so only its reflections count here.
class MapLight {
 public:
  MapLight(const MapTriangles& solids, const MapLamps& lamps);
  struct Place {
    glm::vec3 light;  // as a square root, like in the file
    bool isSeen;      // false: covered by other solids, so the light is that of its surroundings
  };
  Place At(glm::vec3 at, glm::vec3 normal) const;
  std::string FindInvisible(const MapTriangles& faces) const;  // faces that nobody can see; one character per triangle

  static constexpr float brightest = 4;  // light is stored as the square root of light / brightest

 private:
  glm::vec4 Gather(glm::vec3 at, glm::vec3 normal, size_t first, size_t step) const;
  glm::vec3 Lamps(glm::vec3 at, glm::vec3 normal) const;
  bool IsCovered(glm::vec3 at, glm::vec3 normal) const;
  bool LooksOutside(glm::vec3 at, glm::vec3 normal) const;
  const MapLamps& lamps;
  std::vector<glm::vec3> directions;  // evenly distributed
  std::unique_ptr<RayTree> tree;
  std::vector<glm::vec3> reflected;  // by each triangle
};

// Caches the light of points. They are collected first, and then calculated in parallel.
class LightCache {
 public:
  explicit LightCache(const MapLight& l) : light(l) {}
  uint32_t Request(glm::vec3 at, glm::vec3 normal);  // returns the index of the point
  void Calculate();                                  // the light of all requested points
  const MapLight::Place& Of(uint32_t index) const { return found[index]; }

 private:
  const MapLight& light;
  Numbering<uint64_t> points;
  std::vector<MapLight::Place> found;
  std::vector<std::pair<glm::vec3, glm::vec3>> requested;  // not calculated yet
};

}  // namespace engine
