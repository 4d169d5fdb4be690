/*
 * Turns loose triangles into an indexed mesh, divided into chunks by cell, direction and block. A
 * sorted map collects the triangles of each chunk, then their corners are packed into small
 * integers and equal ones are stored once. MeshOf leaves ranges, bounds and planes to
 * MeasureChunks, which finds each range by adding up the counts, so chunks and indices must stay
 * in the order in which they were made.
 */
#include "map_mesh.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "numbering.h"

namespace engine {
using Vertex = MapTriangles::Vertex;

namespace {
int Round(float x) { return int(x + (x < 0 ? -.5f : .5f)); }  // without a function call
uint8_t ToByte(float x) { return uint8_t(Round(std::clamp(x, 0.f, 1.f) * 255)); }

ModelVertex Pack(const MapTriangles& triangles, const Vertex& vertex, float unit, Shading shading) {
  ModelVertex out{};
  // With a unit of .01, for example, 16 bits reach 327.67 metres from the origin, so the unit must
  // suit the size of the map.
  for (int i = 0; i < 3; ++i) out.position[i] = int16_t(Round(vertex.position[i] / unit));
  // The rest stays zero, so corners that differ only in normal or colour become equal and are
  // shared.
  if (shading == Shading::None) return out;
  const MapTriangles::Surface& surface = triangles.SurfaceOf(vertex);
  const float brightness = GroundBrightness(vertex);
  for (int i = 0; i < 3; ++i) {
    out.normal[i] = int8_t(Round(vertex.normal[i] * 127));
    out.colour[i] = ToByte(surface.colour[i] * brightness);
  }
  out.colour[3] = ToByte(surface.gloss);
  if (shading == Shading::Dynamic) return out;
  const glm::vec3 light = UnpackLight(vertex.light);
  out.bone = ToByte(light.r);  // see Model::hasBakedLight
  out.flags = ToByte(light.g);
  out.normal[3] = int8_t(Round(light.b * 127));
  return out;
}

// Half of a map faces away from the player, or from the sun. Most triangles are aligned to an axis, so each cell groups
// them by direction.
constexpr int otherDirections = 6;
constexpr glm::vec3 directions[] = {{0, -1, 0}, {1, 0, 0}, {0, 0, 1}, {-1, 0, 0}, {0, 0, -1}, {0, 1, 0}, {0, 0, 0}};
int DirectionOf(const Vertex* triangle) {
  const glm::vec3 a = triangle[0].position, b = triangle[1].position, c = triangle[2].position;
  // Without an area this is NaN, which fails each comparison below, so the triangle ends up in
  // otherDirections.
  const glm::vec3 normal = glm::normalize(glm::cross(b - a, c - a));
  for (int i = 0; i < otherDirections; ++i) {
    auto isAligned = [&](glm::vec3 n) { return glm::dot(n, directions[i]) >= .9999f; };
    if (!isAligned(normal)) continue;
    const bool isFlat = std::all_of(triangle, triangle + 3, [&](const Vertex& v) { return isAligned(v.normal); });
    return isFlat ? i : otherDirections;
  }
  return otherDirections;
}

// The triangles of a chunk have the same key. Chunks are sorted by it, so that those of a cell follow each other.
struct ChunkKey {
  // The order of these members is the sort order: within a cell, chunks of one direction follow
  // each other.
  int cellX, cellZ, direction, x, y, z;
  auto operator<=>(const ChunkKey&) const = default;
};
ChunkKey KeyOf(const Vertex* triangle) {
  constexpr glm::vec3 maxSize(4, 3, 4);  // metres; small enough to be hidden behind something
  const glm::vec3 centre = (triangle[0].position + triangle[1].position + triangle[2].position) / 3.f;
  // Rounding down keeps blocks equally wide around zero: x = -1 is in block -1, and x = 1 in block
  // 0.
  const glm::ivec3 block = glm::floor(centre / maxSize);
  const glm::ivec2 cell = CellOf(triangle);
  return {cell.x, cell.y, DirectionOf(triangle), block.x, block.y, block.z};
}
}  // namespace

ModelMesh MeshOf(const MapTriangles& triangles, float unit, Shading shading) {
  std::map<ChunkKey, std::vector<const Vertex*>> chunks;
  auto last = chunks.end();  // neighbours follow each other, which saves most searches
  for (size_t i = 0; i < triangles.vertices.size(); i += 3) {
    const Vertex* triangle = &triangles.vertices[i];
    const ChunkKey key = KeyOf(triangle);
    if (last == chunks.end() || last->first != key) last = chunks.try_emplace(key).first;
    last->second.push_back(triangle);
  }

  ModelMesh mesh;
  Numbering<ModelVertex> vertices;  // equal ones are shared
  vertices.Expect(triangles.vertices.size() / 2);
  mesh.indices.reserve(triangles.vertices.size());
  for (const auto& [key, inChunk] : chunks) {
    mesh.chunks.push_back({.cell = (glm::vec3(key.cellX, 0, key.cellZ) + .5f) * mapCellSide,
                           .count = uint32_t(inChunk.size() * 3),
                           .normal = directions[key.direction]});
    for (const Vertex* triangle : inChunk)
      for (int i = 0; i < 3; ++i) mesh.indices.push_back(vertices.Of(Pack(triangles, triangle[i], unit, shading)));
  }
  mesh.vertices = vertices.Take();
  mesh.vertices.shrink_to_fit();
  return mesh;
}

bool MeasureChunks(ModelMesh& mesh, float unit) {
  uint32_t first = 0;
  for (ModelMesh::Chunk& chunk : mesh.chunks) {
    // Subtracting can't wrap around, because first is at most the number of indices; adding a huge
    // count to first could.
    if (chunk.count > mesh.indices.size() - first) return false;
    Extent extent;
    for (uint32_t i = first; i < first + chunk.count; ++i) {
      const int16_t(&packed)[3] = mesh.VertexAt(i).position;
      extent.Add(glm::vec3(packed[0], packed[1], packed[2]) * unit);
    }
    chunk.first = std::exchange(first, first + chunk.count);
    chunk.bounds = extent.ToBounds();
    const bool isPositive = chunk.normal.x + chunk.normal.y + chunk.normal.z > 0;
    // The smallest distance along the normal of any corner. Faces upwards at heights 1 and 3 give
    // 1, faces downwards at the same heights give -3. An eye with a smaller distance is behind the
    // whole chunk. Without a common direction, the normal and thus the plane are zero.
    chunk.plane = glm::dot(chunk.normal, isPositive ? extent.min : extent.max);
  }
  return first == mesh.indices.size();
}

}  // namespace engine
