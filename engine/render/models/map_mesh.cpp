#include "map_mesh.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "numbering.h"

namespace engine {
using Vertex = MapTriangles::Vertex;

namespace {
// Rounds without a function call.
int Whole(float x) { return int(x + (x < 0 ? -.5f : .5f)); }
ModelVertex Pack(const MapTriangles& faces, const Vertex& c, float unit, Looks looks) {
  const MapTriangles::Surface& surface = faces.SurfaceOf(c);
  const float patch = GroundBrightness(c);
  ModelVertex v{};
  for (int i = 0; i < 3; ++i) v.at[i] = int16_t(Whole(c.position[i] / unit));
  if (looks == Looks::None) return v;
  for (int i = 0; i < 3; ++i) {
    v.normal[i] = int8_t(Whole(c.normal[i] * 127));
    v.colour[i] = uint8_t(Whole(std::clamp(surface.colour[i] * patch, 0.f, 1.f) * 255));
  }
  v.colour[3] = uint8_t(Whole(std::clamp(surface.gloss, 0.f, 1.f) * 255));
  if (looks == Looks::Painted) return v;
  v.bone = uint8_t(c.light >> 16);
  v.team = uint8_t(c.light >> 8);
  v.normal[3] = int8_t(Whole(float(c.light & 255) / 255 * 127));
  return v;
}

// Half of a map faces away from the player, or from the sun. Most faces are aligned to an axis, so each cell groups
// them by direction. Smaller pieces of these groups can be culled when something hides them.
constexpr glm::vec3 pieceSide(4, 3, 4);
constexpr glm::vec3 facings[] = {{0, -1, 0}, {1, 0, 0}, {0, 0, 1}, {-1, 0, 0}, {0, 0, -1}, {0, 1, 0}, {0, 0, 0}};
int FacingOf(const Vertex* c) {
  const glm::vec3 normal = glm::normalize(glm::cross(c[1].position - c[0].position, c[2].position - c[0].position));
  int i = 0;
  while (i < 6 && !(glm::dot(normal, facings[i]) > .9999f)) ++i;
  const bool isRound = std::any_of(c, c + 3, [&](const Vertex& k) { return glm::dot(k.normal, facings[i]) < .9999f; });
  return isRound ? 6 : i;
}

}  // namespace

ModelMesh MeshOf(const MapTriangles& faces, float unit, Looks looks) {
  ModelMesh mesh;
  std::map<std::array<int, 6>, std::vector<uint32_t>> cells;  // by cell, direction and piece
  auto last = cells.end();                                    // neighbours follow each other
  for (size_t i = 0; i < faces.vertices.size(); i += 3) {
    const Vertex* t = &faces.vertices[i];
    const glm::vec3 middle = (t[0].position + t[1].position + t[2].position) / 3.f;
    const glm::ivec3 piece = glm::floor(middle / pieceSide);
    const glm::ivec2 c = CellOf(t);
    const std::array cell{c.x, c.y, FacingOf(t), piece.x, piece.y, piece.z};
    if (last == cells.end() || last->first != cell) last = cells.try_emplace(cell).first;
    last->second.push_back(uint32_t(i));
  }
  Numbering<ModelVertex> corners;
  corners.Expect(faces.vertices.size() / 2);
  mesh.indices.reserve(faces.vertices.size());
  for (auto& [cell, inCell] : cells) {
    mesh.chunks.push_back({.cell = (glm::vec3(cell[0], 0, cell[1]) + .5f) * mapCellSide,
                           .count = uint32_t(inCell.size() * 3),
                           .normal = facings[cell[2]]});
    for (uint32_t triangle : inCell)
      for (size_t i = triangle; i < triangle + 3; ++i)
        mesh.indices.push_back(corners.Of(Pack(faces, faces.vertices[i], unit, looks)));
  }
  mesh.vertices = corners.Take();
  mesh.vertices.shrink_to_fit();
  return mesh;
}

bool MeasureChunks(ModelMesh& mesh, float unit) {
  uint32_t first = 0;
  for (ModelMesh::Chunk& chunk : mesh.chunks) {
    if (chunk.count > mesh.indices.size() - first) return false;
    glm::vec3 min(1e9f), max(-1e9f);
    for (uint32_t i = first; i < first + chunk.count; ++i) {
      const int16_t(&at)[3] = mesh.Corner(i).at;
      const glm::vec3 p = glm::vec3(at[0], at[1], at[2]) * unit;
      min = glm::min(min, p);
      max = glm::max(max, p);
    }
    chunk.first = std::exchange(first, first + chunk.count);
    chunk.bounds = Bounds::Between(min, max);
    chunk.plane = glm::dot(chunk.normal, chunk.normal.x + chunk.normal.y + chunk.normal.z > 0 ? min : max);
  }
  return first == mesh.indices.size();
}

}  // namespace engine
