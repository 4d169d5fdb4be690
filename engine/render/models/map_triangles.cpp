#include "map_triangles.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <span>
#include <thread>

#include "model_mesh.h"

namespace engine {
using Vertex = MapTriangles::Vertex;

void InParallel(size_t count, const std::function<void(size_t)>& work) {
  const size_t threadCount = std::min(count, std::clamp<size_t>(std::thread::hardware_concurrency(), 1, 8));
  std::vector<std::thread> threads;
  for (size_t first = 0; first < threadCount; ++first)
    threads.emplace_back([&, first] {
      for (size_t i = first; i < count; i += threadCount) work(i);
    });
  for (auto& thread : threads) thread.join();
}

float MapNoise(glm::vec3 p) {  // the sine hash that is common in shaders
  const float s = std::sin(glm::dot(p, glm::vec3(12.9898f, 78.233f, 37.719f))) * 43758.5453f;
  return s - std::floor(s);
}
// Value noise: random values at whole coordinates, smoothly interpolated in between.
static float ValueNoise(glm::vec2 p) {
  const glm::vec2 whole = glm::floor(p), part = glm::smoothstep(glm::vec2(0), glm::vec2(1), p - whole);
  auto value = [&](float x, float y) { return MapNoise({whole.x + x, 0, whole.y + y}); };
  return glm::mix(glm::mix(value(0, 0), value(1, 0), part.x), glm::mix(value(0, 1), value(1, 1), part.x), part.y);
}
float GroundBrightness(const Vertex& vertex) {
  const bool isGround = vertex.normal.y > .9f;
  return isGround ? .93f + .14f * ValueNoise(glm::vec2(vertex.position.x, vertex.position.z) * .31f) : 1;
}

glm::vec3 ShownColour(const MapTriangles& triangles, const Vertex& vertex, glm::vec3 light) {
  const glm::vec3 root = triangles.SurfaceOf(vertex).colour * GroundBrightness(vertex) * light,
                  linear = root * root * 4.f;  // see MapLight::brightest
  return glm::sqrt(linear * (1.05f * linear + .02f) / (linear * (1.02f * linear + .41f) + .14f));
}

// ---- triangles

static float EdgeLength(const Vertex* triangle, size_t edge) {
  return glm::distance(triangle[edge].position, triangle[(edge + 1) % 3].position);
}
static float AreaOf(const Vertex* triangle) {
  const glm::vec3 a = triangle[0].position, b = triangle[1].position, c = triangle[2].position;
  return glm::length(glm::cross(b - a, c - a)) / 2;
}
static Vertex MidpointOf(const Vertex& a, const Vertex& b) {
  Vertex midpoint = a;
  midpoint.position = (a.position + b.position) * .5f;
  midpoint.light = MapTriangles::noLight;
  return midpoint;
}

static glm::i16vec2 CellAt(glm::vec3 position) { return glm::floor(glm::vec2(position.x, position.z) / mapCellSide); }
glm::i16vec2 CellOf(const Vertex* triangle) {
  if (triangle->cell.x != MapTriangles::noCell) return triangle->cell;
  return CellAt((triangle[0].position + triangle[1].position + triangle[2].position) / 3.f);
}

// ---- joining the parts of a map

namespace {
float ScaleOf(const MapPart& part) { return glm::length(glm::vec3(part.transform[0])); }

// Small parts are simplified even where large ones still have all their details.
Model::Level LevelFor(const MapPart& part, Model::Level mapLevel) {
  if (mapLevel == Model::Shadow) return mapLevel;
  const float scale = ScaleOf(part);
  if (part.model->radius * scale > mapCellSide) return Model::Near;  // spans several cells, which have to fit together
  constexpr float nearest[] = {3, 8, 29};  // distance from which each level of the map is used, in metres
  constexpr float pixelsPerMetre = 467;    // at a distance of one metre
  const float pixels = std::min(part.model->detailRadius * scale, 5.f) * pixelsPerMetre / nearest[mapLevel];
  return std::max(mapLevel, pixels > 160 ? Model::Near : pixels > 60 ? Model::Middle : Model::Far);
}
const ModelMesh& MeshFor(const MapPart& part, Model::Level mapLevel) {
  return part.model->levels[LevelFor(part, mapLevel)];
}

// Transforms the vertices of a part into the map, and adds their surfaces.
std::vector<Vertex> PlacedVertices(const MapPart& part, const ModelMesh& mesh,
                                   std::vector<MapTriangles::Surface>& surfaces) {
  const glm::mat3 normalMatrix = glm::inverse(glm::transpose(glm::mat3(part.transform)));
  const float brightness = .965f + .07f * MapNoise(glm::vec3(part.transform[3]));  // slightly different for each part
  std::vector<Vertex> placed;
  placed.reserve(mesh.vertices.size());
  for (const ModelVertex& v : mesh.vertices) {
    const glm::vec3 position = part.transform * glm::vec4(part.model->PositionOf(v), 1);
    const glm::vec3 normal = glm::normalize(normalMatrix * glm::vec3(v.normal[0], v.normal[1], v.normal[2]));
    placed.push_back({position, normal, uint32_t(surfaces.size())});
    const glm::vec3 own = glm::vec3(v.colour[0], v.colour[1], v.colour[2]) / 255.f;
    surfaces.push_back({.colour = (v.flags & VertexFlags::teamColour ? part.team : own) * part.colour * brightness,
                        .gloss = float(v.colour[3]) / 255,
                        .glows = bool(v.flags & VertexFlags::glows),
                        .translucent = bool(v.flags & VertexFlags::translucent)});
  }
  return placed;
}

// Assigns the triangles of a part to cells, unless SplitAtCells has to do it.
void AssignCells(std::span<Vertex> vertices, const MapPart& part) {
  constexpr float maxSmallRadius = 2.6f;  // metres; smaller parts belong to the cell of their centre
  const float radius = part.model->radius * ScaleOf(part);
  const bool isSmall = radius <= maxSmallRadius;
  if (!isSmall && radius <= mapCellSide) return;
  const glm::i16vec2 cellOfCentre = CellAt(part.transform * glm::vec4(part.model->centre, 1));
  for (size_t i = 0; i < vertices.size(); i += 3) {
    Vertex* triangle = &vertices[i];
    triangle[0].cell = triangle[1].cell = triangle[2].cell = isSmall ? cellOfCentre : CellOf(triangle);
  }
}

void Append(MapTriangles& triangles, const MapPart& part, const ModelMesh& mesh) {
  const std::vector<Vertex> placed = PlacedVertices(part, mesh, triangles.surfaces);
  const bool isMirrored = glm::determinant(glm::mat3(part.transform)) < 0;  // reverses the winding order
  const size_t first = triangles.vertices.size();
  for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
    for (size_t k : {size_t(0), size_t(isMirrored ? 2 : 1), size_t(isMirrored ? 1 : 2)})
      triangles.vertices.push_back(placed[mesh.indices[i + k]]);
  AssignCells(std::span(triangles.vertices).subspan(first), part);
}
}  // namespace

MapTriangles TrianglesOf(const std::vector<MapPart>& parts, Model::Level mapLevel) {
  MapTriangles triangles;
  size_t vertexCount = 0, surfaceCount = 0;
  for (const MapPart& part : parts) {
    vertexCount += MeshFor(part, mapLevel).indices.size();
    surfaceCount += MeshFor(part, mapLevel).vertices.size();
  }
  triangles.vertices.reserve(vertexCount);
  triangles.surfaces.reserve(surfaceCount);
  for (const MapPart& part : parts) Append(triangles, part, MeshFor(part, mapLevel));
  return triangles;
}

void RemoveMarked(MapTriangles& triangles, std::string_view marks) {
  std::vector<Vertex>& vertices = triangles.vertices;
  size_t kept = 0;
  for (size_t i = 0; i < vertices.size(); ++i)
    if (!marks[i / 3]) vertices[kept++] = vertices[i];
  vertices.resize(kept);
}

// ---- splitting at the borders of cells

namespace {
struct CellBorder {
  int axis;        // 0 or 2: the border is a plane of constant x or z
  float position;  // on this axis
};

std::optional<CellBorder> CrossedBorder(const Vertex (&triangle)[3]) {
  // Metres that a triangle may extend into the next cell. Cutting that off would leave strips as long as the triangle
  // but too narrow to be lit evenly: they look like slits.
  constexpr float maxOverhang = .1f, minSize = .3f;
  if (triangle[0].cell.x != MapTriangles::noCell) return {};
  for (int axis : {0, 2}) {
    const float a = triangle[0].position[axis], b = triangle[1].position[axis], c = triangle[2].position[axis];
    const float min = std::min({a, b, c}), max = std::max({a, b, c});
    const float border = std::floor((min + maxOverhang) / mapCellSide + 1) * mapCellSide;
    if (max - border < maxOverhang || max - min < minSize) continue;
    return CellBorder{axis, border};
  }
  return {};
}

// One vertex is alone on its side of the border. It keeps a triangle, and the quad on the other side becomes two.
void AppendSplitAt(CellBorder border, const Vertex (&triangle)[3], std::vector<Vertex>& out) {
  const int axis = border.axis;
  auto isBeyond = [&](int i) { return triangle[i].position[axis] > border.position; };
  const int alone = isBeyond(0) == isBeyond(1) ? 2 : isBeyond(0) == isBeyond(2) ? 1 : 0;
  const Vertex &a = triangle[alone], &b = triangle[(alone + 1) % 3], &c = triangle[(alone + 2) % 3];
  auto crossingTowards = [&](const Vertex& to) {
    const float part = (border.position - a.position[axis]) / (to.position[axis] - a.position[axis]);
    Vertex crossing = a;
    crossing.position = glm::mix(a.position, to.position, part);
    crossing.position[axis] = border.position;
    crossing.normal = a.normal == to.normal ? a.normal : glm::normalize(glm::mix(a.normal, to.normal, part));
    return crossing;
  };
  const Vertex ab = crossingTowards(b), ac = crossingTowards(c);
  out.insert(out.end(), {a, ab, ac, ab, b, c, ab, c, ac});
}
}  // namespace

void SplitAtCells(MapTriangles& triangles) {
  std::vector<Vertex>& out = triangles.BackBuffer();
  std::vector<Vertex> pending;  // results of a split, which may cross another border
  while (!triangles.vertices.empty() || !pending.empty()) {
    std::vector<Vertex>& from = pending.empty() ? triangles.vertices : pending;
    Vertex triangle[3];
    std::copy(from.end() - 3, from.end(), triangle);
    from.resize(from.size() - 3);
    if (const auto border = CrossedBorder(triangle)) {
      AppendSplitAt(*border, triangle, pending);
      continue;
    }
    triangle[0].cell = triangle[1].cell = triangle[2].cell = CellOf(triangle);
    out.insert(out.end(), triangle, triangle + 3);
  }
  triangles.SwapBuffers();
}

// ---- splitting by length

// Uses longest-edge bisection, which creates no slivers.
void SplitLongTriangles(MapTriangles& triangles) {
  constexpr float maxLength = 2.5f;  // metres
  for (int round = 0; round < 5; ++round) {
    std::vector<Vertex>& out = triangles.BackBuffer();
    for (size_t i = 0; i < triangles.vertices.size(); i += 3) {
      const Vertex* triangle = &triangles.vertices[i];
      size_t longest = 0;
      for (size_t edge = 1; edge < 3; ++edge)
        if (EdgeLength(triangle, edge) > EdgeLength(triangle, longest)) longest = edge;
      const Vertex &a = triangle[longest], &b = triangle[(longest + 1) % 3], &c = triangle[(longest + 2) % 3];
      const Vertex midpoint = MidpointOf(a, b);
      if (EdgeLength(triangle, longest) < maxLength) out.insert(out.end(), {a, b, c});
      else out.insert(out.end(), {a, midpoint, c, midpoint, b, c});
    }
    triangles.SwapBuffers();
  }
}

bool CanSplit(const Vertex* triangle) {
  constexpr float minHeight = .14f;  // metres above the longest edge
  const bool isFlat = triangle[0].normal == triangle[1].normal && triangle[0].normal == triangle[2].normal;
  const float longest = std::max({EdgeLength(triangle, 0), EdgeLength(triangle, 1), EdgeLength(triangle, 2)});
  return isFlat && 2 * AreaOf(triangle) > minHeight * longest;
}

void AppendSplit(std::vector<Vertex>& out, const Vertex* triangle, const bool (&isSplit)[3],
                 const Vertex (&midpoints)[3]) {
  const int count = isSplit[0] + isSplit[1] + isSplit[2];
  if (count == 0) return void(out.insert(out.end(), triangle, triangle + 3));
  // Turns the triangle so that its first edge is split. If two edges are, they are the first and the second one.
  int first = 0;
  while (!isSplit[first] || (count == 2 && !isSplit[(first + 1) % 3])) ++first;
  const int second = (first + 1) % 3, third = (first + 2) % 3;
  const Vertex &a = triangle[first], &b = triangle[second], &c = triangle[third];
  const Vertex &ab = midpoints[first], &bc = midpoints[second], &ca = midpoints[third];
  if (count == 1) out.insert(out.end(), {a, ab, c, ab, b, c});
  if (count == 2) out.insert(out.end(), {ab, b, bc, a, ab, bc, a, bc, c});
  if (count == 3) out.insert(out.end(), {a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca});
}

static void AppendWithShortEdges(std::vector<Vertex>& out, const Vertex* triangle, float maxLength, int maxRounds) {
  bool isSplit[3] = {};
  if (maxRounds && CanSplit(triangle))
    for (size_t edge = 0; edge < 3; ++edge) isSplit[edge] = EdgeLength(triangle, edge) > maxLength;
  if (!isSplit[0] && !isSplit[1] && !isSplit[2]) return void(out.insert(out.end(), triangle, triangle + 3));
  const Vertex midpoints[3] = {MidpointOf(triangle[0], triangle[1]), MidpointOf(triangle[1], triangle[2]),
                               MidpointOf(triangle[2], triangle[0])};
  std::vector<Vertex> parts;
  AppendSplit(parts, triangle, isSplit, midpoints);
  for (size_t i = 0; i < parts.size(); i += 3) AppendWithShortEdges(out, &parts[i], maxLength, maxRounds - 1);
}
void SplitLongEdges(MapTriangles& triangles, float maxLength) {
  std::vector<Vertex>& out = triangles.BackBuffer();
  for (size_t i = 0; i < triangles.vertices.size(); i += 3)
    AppendWithShortEdges(out, &triangles.vertices[i], maxLength, 3);
  triangles.SwapBuffers();
}

std::vector<glm::vec3> OccludersOf(const MapTriangles& triangles) {
  constexpr float minArea = 2;  // square metres
  std::vector<glm::vec3> out;
  for (size_t i = 0; i < triangles.vertices.size(); i += 3) {
    const Vertex* triangle = &triangles.vertices[i];
    if (AreaOf(triangle) > minArea)
      out.insert(out.end(), {triangle[0].position, triangle[1].position, triangle[2].position});
  }
  return out;
}
}  // namespace engine
