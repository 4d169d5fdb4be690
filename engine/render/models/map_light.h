#pragma once
#include <memory>
#include <string>

#include "map_faces.h"
#include "numbering.h"
#include "rays.h"

namespace engine {

// What shines on a map and never changes.
struct MapLamps {
  struct Lamp {
    glm::vec3 at, colour;
    float range;
  };
  glm::vec3 sun{0, 1, 0}, sunColour{0}, sky{0}, soil{0};
  std::vector<Lamp> lamps;
};

// What light reaches places: from the sky, from lamps, and thrown back by what is near. The sun itself, which has live
// shadows, only counts for what it lights up around them.
class MapLight {
 public:
  MapLight(const MapFaces& solids, const MapLamps& lamps);
  struct Place {
    glm::vec3 light;  // the root of it, as it is kept
    bool isSeen;      // false: it lies deep in other things, and what is near tells its light
  };
  Place At(glm::vec3 at, glm::vec3 normal) const;
  std::string FindBuried(const MapFaces& faces) const;  // those that nobody ever sees: a mark for each triangle

  static constexpr float brightest = 4;  // light is kept as the root of its part of this

 private:
  glm::vec4 Around(glm::vec3 at, glm::vec3 normal, size_t first, size_t step) const;
  glm::vec3 Lamps(glm::vec3 at, glm::vec3 normal) const;
  bool IsCovered(glm::vec3 at, glm::vec3 normal) const;
  bool LooksOutside(glm::vec3 at, glm::vec3 normal) const;
  const MapLamps& lamps;
  std::vector<glm::vec3> ways;  // evenly in all directions
  std::unique_ptr<RayTree> tree;
  std::vector<glm::vec3> thrownBack;  // by each triangle
};

// Light of places, each worked out once. They are gathered first, so that all threads have work.
class KnownLight {
 public:
  explicit KnownLight(const MapLight& l) : light(l) {}
  uint32_t Ask(glm::vec3 at, glm::vec3 normal);  // answers with the place's number
  void Answer();                                 // then the light of all that were asked for is known
  const MapLight::Place& Of(uint32_t index) const { return found[index]; }

 private:
  const MapLight& light;
  Numbering<uint64_t> points;
  std::vector<MapLight::Place> found;
  std::vector<std::pair<glm::vec3, glm::vec3>> asked;  // those whose light isn't known yet
};

}  // namespace engine
