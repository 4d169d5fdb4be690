#pragma once
#include <functional>

#include "model.h"

namespace engine {

// A map's triangles while it is being made, three corners each.
struct MapFaces {
  struct Surface {
    glm::vec3 colour;
    float gloss;
    bool glows, translucent;  // light passes from its other side
  };
  struct Corner {
    glm::vec3 at, normal;
    uint32_t surface;
    uint32_t light = unknown;  // the number of its place in KnownLight
    glm::i16vec2 cell{none};   // of its face
  };
  static constexpr int16_t none = 32767;
  static constexpr uint32_t unknown = ~0u;
  std::vector<Corner> corners;
  std::vector<Surface> surfaces;

  size_t Count() const { return corners.size() / 3; }
  // What takes the place of all corners is gathered here: memory that was used before costs less than new one.
  std::vector<Corner>& Next() {
    next.clear();
    next.reserve(corners.size() * 3 / 2);
    return next;
  }
  void UseNext() { corners.swap(next); }
  const Surface& Of(const Corner& c) const { return surfaces[c.surface]; }

 private:
  std::vector<Corner> next;
};

// One of the models that become a map.
struct MapPart {
  std::shared_ptr<Model> model;
  glm::mat4 transform;
  glm::vec3 colour, team;
};
MapFaces FacesOf(const std::vector<MapPart>& parts, Model::Level joined);

constexpr float mapCellSide = 8;               // as wide as the plates of the ground, so few faces have to be cut
float MapNoise(glm::vec3 p);                   // 0 to 1, the same for the same place
float GroundPatch(const MapFaces::Corner& c);  // how much lighter its colour is than it was painted

void Remove(MapFaces& faces, std::string_view marked);  // a mark for each triangle
// Neighbouring cells may show different levels of detail, so each has to cover its own ground and no more. Small things
// lie in one cell with all that they have, and the largest are the same in all levels: neither has to be cut.
void CutAtCells(MapFaces& faces);
glm::i16vec2 CellOf(const MapFaces::Corner* c);  // the three of a face
void CutEvenly(MapFaces& faces);                 // the light that falls on a large face is not the same everywhere
void CutLongEdges(MapFaces& faces, float most);  // of flat faces; neighbours cut their common edge alike
bool IsFlat(const MapFaces::Corner* c);          // and no narrow strip
// The triangle without its cut edges, the first of which begins at its first corner; m: the middles of the cut ones.
void PutCut(std::vector<MapFaces::Corner>& out, const MapFaces::Corner* c, const bool (&cut)[3],
            const MapFaces::Corner (&m)[3]);

std::vector<glm::vec3> LargeFaces(const MapFaces& faces);  // which hide much; three corners each

void InParallel(size_t count, const std::function<void(size_t)>& work);

}  // namespace engine
