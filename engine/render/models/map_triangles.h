#pragma once
#include <functional>

#include "model.h"

namespace engine {

// The triangles of a map while it is being built. Every three vertices in the list form a triangle. Triangles share no
// vertices, so that each step can split, remove and light them independently.
struct MapTriangles {
  struct Surface {
    glm::vec3 colour;
    float gloss;
    bool glows, translucent;  // translucent: light from behind shines through
  };
  struct Vertex {
    glm::vec3 position, normal;  // in metres
    uint32_t surface;
    uint32_t light = noLight;   // index in LightCache; after BakeLight, the result of PackLight
    glm::i16vec2 cell{noCell};  // of its triangle
  };
  static constexpr int16_t noCell = 32767;
  static constexpr uint32_t noLight = ~0u;
  std::vector<Vertex> vertices;
  std::vector<Surface> surfaces;

  size_t Count() const { return vertices.size() / 3; }
  const Surface& SurfaceOf(const Vertex& vertex) const { return surfaces[vertex.surface]; }

  // Each step writes its result into the back buffer. Reusing memory is faster than allocating it.
  std::vector<Vertex>& BackBuffer() {
    backBuffer.clear();
    backBuffer.reserve(vertices.size() * 3 / 2);
    return backBuffer;
  }
  void SwapBuffers() { vertices.swap(backBuffer); }

 private:
  std::vector<Vertex> backBuffer;
};

// Baked light in 32 bits, with 7 for each colour; see MapLight::Sample. A hidden vertex is covered by another solid.
inline uint32_t PackLight(glm::vec3 light, bool isHidden) {
  const glm::uvec3 colour(light * 127.f + .5f);
  return uint32_t(isHidden) << 24 | colour.r << 16 | colour.g << 8 | colour.b;
}
inline glm::vec3 UnpackLight(uint32_t packed) {
  return glm::vec3(packed >> 16 & 255, packed >> 8 & 255, packed & 255) / 127.f;
}
inline bool IsHidden(uint32_t packed) { return packed >> 24; }

// One of the models that a map is built from.
struct MapPart {
  std::shared_ptr<Model> model;
  glm::mat4 transform;
  glm::vec3 colour, team;
};
MapTriangles TrianglesOf(const std::vector<MapPart>& parts, Model::Level mapLevel);

float MapNoise(glm::vec3 p);                                 // 0 to 1, always the same for the same position
float GroundBrightness(const MapTriangles::Vertex& vertex);  // factor for its colour; gives the ground soft patches

// Maps are divided into a grid of cells, each with its own level of detail. Its side in metres matches the plates of
// the ground, so that few triangles have to be split.
constexpr float mapCellSide = 8;

// The colour of a vertex on the screen, as in the shader, but without sunlight. `light`: see MapLight::Sample.
glm::vec3 ShownColour(const MapTriangles& triangles, const MapTriangles::Vertex& vertex, glm::vec3 light);

// These functions take a single triangle: a pointer to its three vertices.
glm::i16vec2 CellOf(const MapTriangles::Vertex* triangle);
bool CanSplit(const MapTriangles::Vertex* triangle);  // only flat ones that aren't too narrow
// Splits the marked edges at their midpoints, and appends the resulting triangles. Edge i begins at vertex i.
void AppendSplit(std::vector<MapTriangles::Vertex>& out, const MapTriangles::Vertex* triangle, const bool (&isSplit)[3],
                 const MapTriangles::Vertex (&midpoints)[3]);

void RemoveMarked(MapTriangles& triangles, std::string_view marks);  // one character per triangle; 0 = keep
// Neighbouring cells may have different levels of detail, so each one has to cover exactly its own ground. Small parts
// belong to a single cell, and the largest are the same at all levels: neither have to be split.
void SplitAtCells(MapTriangles& triangles);
void SplitLongTriangles(MapTriangles& triangles);  // because the light on a large triangle isn't uniform
// Only splits flat triangles. Neighbours split their common edge in the same way, so no gaps appear.
void SplitLongEdges(MapTriangles& triangles, float maxLength);

std::vector<glm::vec3> OccludersOf(const MapTriangles& triangles);  // the large triangles, three positions each

// Calls `work` with 0 to count - 1, distributed over several threads.
void InParallel(size_t count, const std::function<void(size_t)>& work);

}  // namespace engine
