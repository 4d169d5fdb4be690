#pragma once
#include <functional>

#include "model.h"

namespace engine {

// The triangles of a map while it is being built, three corners each.
struct MapFaces {
  struct Surface {
    glm::vec3 colour;
    float gloss;
    bool glows, translucent;  // translucent: light from behind shines through
  };
  struct Corner {
    glm::vec3 at, normal;
    uint32_t surface;
    uint32_t light = unknown;  // index in LightCache, and after BakeLight the light itself
    glm::i16vec2 cell{none};   // of its face
  };
  static constexpr int16_t none = 32767;
  static constexpr uint32_t unknown = ~0u;
  std::vector<Corner> corners;
  std::vector<Surface> surfaces;

  size_t Count() const { return corners.size() / 3; }
  // Collects corners that will replace all current ones. Reusing memory is faster than allocating it.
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

// One of the models that a map is built from.
struct MapPart {
  std::shared_ptr<Model> model;
  glm::mat4 transform;
  glm::vec3 colour, team;
};
MapFaces FacesOf(const std::vector<MapPart>& parts, Model::Level joined);

constexpr float mapCellSide = 8;  // metres; matches the plates of the ground, so that few faces have to be split
float MapNoise(glm::vec3 p);      // 0 to 1, always the same for the same position
float GroundPatch(const MapFaces::Corner& c);  // factor for the brightness of its colour

void Remove(MapFaces& faces, std::string_view marked);  // marked: one character per triangle
// Splits faces at the borders of cells. Neighbouring cells may have different levels of detail, so each one has to
// cover exactly its own ground. Small things belong to a single cell, and the largest are the same at all levels:
// neither have to be split.
void CutAtCells(MapFaces& faces);
glm::i16vec2 CellOf(const MapFaces::Corner* c);  // c: three corners of a face
void CutEvenly(MapFaces& faces);                 // because the light on a large face isn't uniform
void CutLongEdges(MapFaces& faces, float max);   // of flat faces; neighbours split their common edge in the same way
bool IsFlat(const MapFaces::Corner* c);          // and not a narrow strip
// Adds a triangle after splitting the edges marked in `cut`. Edge i begins at corner i, and m[i] is its middle.
void PutCut(std::vector<MapFaces::Corner>& out, const MapFaces::Corner* c, const bool (&cut)[3],
            const MapFaces::Corner (&m)[3]);

std::vector<glm::vec3> LargeFaces(const MapFaces& faces);  // occluders; three corners each

void InParallel(size_t count, const std::function<void(size_t)>& work);

}  // namespace engine
