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
  glm::vec3 At(glm::vec3 at, glm::vec3 normal) const;   // the root of it, as it is kept
  std::string FindBuried(const MapFaces& faces) const;  // those that nobody ever sees: a mark for each triangle

  static constexpr float brightest = 4;  // light is kept as the root of its part of this

 private:
  glm::vec3 Around(glm::vec3 at, glm::vec3 normal, size_t step) const;
  glm::vec3 Lamps(glm::vec3 at, glm::vec3 normal) const;
  bool LooksOutside(glm::vec3 at, glm::vec3 normal) const;
  const MapLamps& lamps;
  std::vector<glm::vec3> ways;  // evenly in all directions
  std::unique_ptr<RayTree> tree;
  std::vector<glm::vec3> thrownBack;  // by each triangle
};

// Light of places that were asked for before, in this run or in the one that wrote the file: the same map asks for the
// same places in the same order, so the file is nothing but their colours.
class KnownLight {
 public:
  KnownLight(std::function<const MapLight&()> light, std::string kept);
  uint32_t Ask(glm::vec3 at, glm::vec3 normal);  // answers with the place's number
  void Answer();                                 // then the light of all that were asked for is known
  glm::vec3 Of(uint32_t index) const {
    const char* c = &kept[index * size_t(3)];
    return glm::vec3(uint8_t(c[0]), uint8_t(c[1]), uint8_t(c[2])) / 255.f;
  }
  const std::string& Kept() const { return kept; }
  bool IsNew() const { return isNew; }

 private:
  std::function<const MapLight&()> light;  // made when it is needed
  std::string kept;
  bool isNew = false;
  Numbering<uint64_t> points;
  std::vector<std::pair<glm::vec3, glm::vec3>> asked;  // those that the file does not know
};

}  // namespace engine
