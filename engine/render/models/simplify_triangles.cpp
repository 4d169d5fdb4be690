#include "simplify_triangles.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "numbering.h"

namespace engine {
namespace {
constexpr float planeTolerance = .002f;  // metres

struct Vertex : MapTriangles::Vertex {
  glm::vec3 shown;  // its colour on the screen
};

struct Point {  // a position that several vertices share
  glm::vec3 position;
  std::vector<uint32_t> triangles;
};
struct Triangle {
  Vertex vertices[3];
  uint32_t points[3], attributes[3];  // indices, for each vertex
  glm::vec3 normal;
  std::vector<LightSample> samples;  // inside the triangle; later collapses must match these, too

  int Find(uint32_t point) const {  // returns the vertex at this point, or -1
    for (int i = 0; i < 3; ++i)
      if (points[i] == point) return i;
    return -1;
  }
  bool IsGround() const { return normal.y > .7f; }
  void Remove() { points[0] = points[1] = points[2] = 0; }
  bool IsRemoved() const { return points[0] == points[1]; }
};

// Positions in the same cube of 2 mm are welded.
uint64_t WeldKey(glm::vec3 position) {
  const glm::ivec3 cube = glm::ivec3(glm::floor(position * 500.f + .3f)) + 1'000'000;  // fits into 21 bits
  return uint64_t(cube.x) << 42 | uint64_t(cube.y) << 21 | uint64_t(cube.z);
}

// A vertex can only replace another one with the same attributes.
struct Attributes {
  glm::u8vec3 normal, colour;
  uint8_t gloss, glows;
  glm::i16vec2 cell;
  uint32_t translucent;  // 32 bits, because Numbering allows no padding
};
Attributes AttributesOf(const MapTriangles& map, const Vertex& vertex) {
  const MapTriangles::Surface& surface = map.SurfaceOf(vertex);
  return {.normal = vertex.normal * 127.f + 128.5f,
          .colour = glm::clamp(surface.colour, 0.f, 1.f) * 255.f + .5f,
          .gloss = uint8_t(surface.gloss * 255),
          .glows = surface.glows,
          .cell = vertex.cell,
          .translucent = surface.translucent};
}

// The normal of a triangle, with a length of twice its area.
glm::vec3 AreaVector(glm::vec3 a, glm::vec3 b, glm::vec3 c) { return glm::cross(b - a, c - a); }

// The colour at a position in a triangle.
struct Interpolated {
  float minWeight;  // of its barycentric coordinates; negative outside, where rounding errors may put a sample
  glm::vec3 shown;
  Interpolated(glm::vec3 position, const Vertex& a, const Vertex& b, const Vertex& c, glm::vec3 normal) {
    auto area = [&](glm::vec3 p, glm::vec3 q, glm::vec3 r) { return glm::dot(AreaVector(p, q, r), normal); };
    const float whole = area(a.position, b.position, c.position);
    const float u = area(position, b.position, c.position) / whole, v = area(a.position, position, c.position) / whole,
                w = 1 - u - v;
    minWeight = std::min({u, v, w});
    shown = a.shown * u + b.shown * v + c.shown * w;
  }
};
Interpolated InterpolatedAt(const LightSample& sample, const Triangle& triangle) {
  const auto& [a, b, c] = triangle.vertices;
  return {sample.position, a, b, c, triangle.normal};
}

// Simplifies triangles by half-edge collapses: a point moves onto one of its neighbours, which removes the triangles
// between them and stretches the others. Only collapses that keep the shape are allowed, so their error is not the
// usual distance from the original surface, but the difference in light.
class Simplifier {
 public:
  Simplifier(const MapTriangles& map, float t, float m) : tolerance(t), maxEdge(m) {
    Numbering<uint64_t> weldKeys;
    Numbering<Attributes> attributes;
    for (size_t first = 0; first < map.vertices.size(); first += 3) {
      Vertex v[3];
      for (size_t i = 0; i < 3; ++i) {
        const MapTriangles::Vertex& vertex = map.vertices[first + i];
        v[i] = {vertex, ShownColour(map, vertex, UnpackLight(vertex.light))};
      }
      const glm::vec3 area = AreaVector(v[0].position, v[1].position, v[2].position);
      if (glm::length(area) < 1e-9f) continue;
      Triangle triangle{.vertices = {v[0], v[1], v[2]}, .normal = glm::normalize(area)};
      for (int i = 0; i < 3; ++i) {
        triangle.points[i] = weldKeys.Of(WeldKey(v[i].position));
        triangle.attributes[i] = attributes.Of(AttributesOf(map, v[i]));
        if (triangle.points[i] == points.size()) points.push_back({v[i].position, {}});
      }
      const auto& [a, b, c] = triangle.points;
      if (a == b || b == c || c == a) continue;
      for (uint32_t point : triangle.points) points[point].triangles.push_back(uint32_t(triangles.size()));
      triangles.push_back(std::move(triangle));
    }
  }
  void Run() {
    for (float part : {.1f, .4f, .7f, 1.f, 1.f}) {  // the least visible collapses come first
      for (uint32_t point = 0; point < points.size(); ++point) TryToRemove(point, part);
      FlipEdges();
    }
  }
  // Returns the samples in each triangle.
  std::vector<std::vector<LightSample>> MoveTo(std::vector<MapTriangles::Vertex>& out) {
    std::vector<std::vector<LightSample>> samples;
    for (Triangle& triangle : triangles) {
      if (triangle.IsRemoved()) continue;
      out.insert(out.end(), triangle.vertices, triangle.vertices + 3);
      samples.push_back(std::move(triangle.samples));
    }
    return samples;
  }

 private:
  // What happens to the vertices with certain attributes when their point moves.
  struct Replacement {
    uint32_t attributes;
    const Vertex* vertex;      // replaces them
    int removedTriangles = 1;  // between the two points
    float lostArea = 0;        // twice the area that isn't covered any more
    // 0 if the triangles surround the point, since each neighbour occurs twice. Otherwise the point moves along a rim.
    uint32_t rimPoints = 0;
  };
  struct MovedTriangle {
    uint32_t index;
    int vertex;  // the one that moves
    const Vertex* to;
    float roundness;  // small for slivers
  };

  void TryToRemove(uint32_t point, float part) {
    if (points[point].triangles.empty() || !HasSimpleFans(point)) return;
    uint32_t best = point;
    float minCost = 1e9f;
    for (uint32_t neighbour : NeighboursOf(point)) {
      if (!PlanCollapse(point, neighbour) || CausesStreaks()) continue;
      const float visibility = std::max(.5f, longestEdge * .8f);  // of errors: they stand out on large triangles
      const float error = LightError(point, tolerance * part / visibility) / tolerance * visibility;
      const float cost = error + 1 - minRoundness;
      if (error > part || cost >= minCost) continue;
      minCost = cost;
      best = neighbour;
    }
    if (best != point) Collapse(point, best);
  }
  const std::vector<uint32_t>& NeighboursOf(uint32_t point) {
    neighbours.clear();
    for (uint32_t index : points[point].triangles)
      for (uint32_t other : triangles[index].points)
        if (other != point && std::find(neighbours.begin(), neighbours.end(), other) == neighbours.end())
          neighbours.push_back(other);
    return neighbours;
  }

  // ---- fans

  // Checks that around a point, all triangles with the same attributes form a single fan. Otherwise one of them could
  // grow where another one leaves a hole.
  bool HasSimpleFans(uint32_t point) const {
    const std::vector<uint32_t>& around = points[point].triangles;
    return std::all_of(around.begin(), around.end(), [&](uint32_t start) {
      const auto alike = std::count_if(around.begin(), around.end(),
                                       [&](uint32_t other) { return HaveSameAttributes(start, other, point); });
      return FanSize(point, start, alike) == alike;
    });
  }
  bool HaveSameAttributes(uint32_t a, uint32_t b, uint32_t point) const {
    return triangles[a].attributes[triangles[a].Find(point)] == triangles[b].attributes[triangles[b].Find(point)];
  }
  // Counts the triangles that can be reached from the first one over common edges.
  long FanSize(uint32_t point, uint32_t start, long max) const {
    long size = 1;
    for (int side : {1, 2}) {
      uint32_t current = start, next = NextInFan(point, current, side);
      for (; next != current && next != start && size < max; next = NextInFan(point, current, side)) {
        current = next;
        ++size;
      }
      const bool isClosed = next == start && current != start;
      if (isClosed) break;
    }
    return size;
  }
  // Returns the triangle beyond the edge to the next (1) or previous (2) vertex, or the same one if there is none.
  uint32_t NextInFan(uint32_t point, uint32_t current, int side) const {
    auto neighbour = [&](uint32_t index, int steps) {
      const Triangle& triangle = triangles[index];
      return triangle.points[(triangle.Find(point) + steps) % 3];
    };
    for (uint32_t other : points[point].triangles)
      if (HaveSameAttributes(other, current, point) && neighbour(other, 3 - side) == neighbour(current, side))
        return other;
    return current;
  }

  // ---- planning a collapse

  // Fills `replacements`, `moved`, `minRoundness` and `longestEdge`. Returns false if the triangles would cover a
  // different area.
  bool PlanCollapse(uint32_t from, uint32_t to) {
    moved.clear();
    minRoundness = 1;
    longestEdge = 0;
    FindReplacements(from, to);
    if (replacements.empty()) return false;
    for (uint32_t index : points[from].triangles) {
      const Triangle& triangle = triangles[index];
      const int vertex = triangle.Find(from), next = (vertex + 1) % 3, previous = (vertex + 2) % 3;
      Replacement* replacement = ReplacementFor(triangle.attributes[vertex]);
      if (!replacement) return false;
      const glm::vec3 a = triangle.vertices[vertex].position, b = triangle.vertices[next].position,
                      c = triangle.vertices[previous].position;
      replacement->rimPoints ^= triangle.points[next] ^ triangle.points[previous];
      replacement->lostArea += glm::dot(AreaVector(a, b, c), triangle.normal);
      if (triangle.Find(to) >= 0) continue;  // will be removed

      const glm::vec3 target = points[to].position;
      const float area = glm::dot(AreaVector(target, b, c), triangle.normal);  // doubled; negative if it would flip
      const float longestNew = std::max(glm::distance(target, b), glm::distance(target, c)),
                  longest = std::max(longestNew, glm::distance(b, c));
      const bool isInPlane = std::abs(glm::dot(triangle.normal, target - b)) <= planeTolerance;
      if (!isInPlane || area < longest * planeTolerance * 2 || longestNew > MaxEdgeOf(triangle)) return false;
      const float roundness = area / (longest * longest);
      minRoundness = std::min(minRoundness, roundness);
      longestEdge = std::max(longestEdge, longestNew);
      replacement->lostArea -= area;
      moved.push_back({index, vertex, replacement->vertex, roundness});
    }
    return !moved.empty() && std::all_of(replacements.begin(), replacements.end(), [](const Replacement& r) {
      const bool isInside = !r.rimPoints, isAlongRim = r.removedTriangles == 1;
      return std::abs(r.lostArea) < 2e-4f && (isInside || isAlongRim);
    });
  }
  float MaxEdgeOf(const Triangle& triangle) const {
    return triangle.IsGround() ? maxEdge * .7f : maxEdge;  // shots light up the ground
  }
  void FindReplacements(uint32_t from, uint32_t to) {
    replacements.clear();
    for (uint32_t index : points[from].triangles) {
      const Triangle& triangle = triangles[index];
      const int vertex = triangle.Find(from), end = triangle.Find(to);
      if (end < 0 || triangle.attributes[vertex] != triangle.attributes[end]) continue;
      if (Replacement* known = ReplacementFor(triangle.attributes[vertex])) ++known->removedTriangles;
      else replacements.push_back({triangle.attributes[vertex], &triangle.vertices[end]});
    }
  }
  Replacement* ReplacementFor(uint32_t attributes) {
    for (Replacement& r : replacements)
      if (r.attributes == attributes) return &r;
    return nullptr;
  }

  // ---- flipping edges

  // The other diagonal of two neighbouring triangles may fit the light better. Across the direction in which the light
  // changes, a diagonal is visible as a wedge.
  void FlipEdges() {
    constexpr int maxRounds = 4;
    bool hasChanged = true;
    for (int round = 0; round < maxRounds && std::exchange(hasChanged, false); ++round)
      for (uint32_t index = 0; index < triangles.size(); ++index)
        for (int edge = 0; edge < 3; ++edge) hasChanged |= TryToFlip(index, edge);
  }
  bool TryToFlip(uint32_t index, int edge) {
    const uint32_t neighbour = NeighbourAt(index, edge);
    if (neighbour == index) return false;
    Triangle &one = triangles[index], &other = triangles[neighbour];
    const int a = edge, b = (edge + 1) % 3, c = (edge + 2) % 3,
              d = 3 - other.Find(one.points[a]) - other.Find(one.points[b]);  // opposite the edge
    std::array<Triangle, 2> flipped = {one, one};
    flipped[0].vertices[b] = flipped[1].vertices[a] = other.vertices[d];
    flipped[0].points[b] = flipped[1].points[a] = other.points[d];
    const glm::vec3 diagonal = other.vertices[d].position - one.vertices[c].position;
    const bool isInPlane = std::abs(glm::dot(diagonal, one.normal)) <= planeTolerance;
    if (!isInPlane || glm::length(diagonal) > MaxEdgeOf(one) || IsNarrow(flipped[0]) || IsNarrow(flipped[1]))
      return false;
    std::vector<LightSample> samples = one.samples;
    samples.insert(samples.end(), other.samples.begin(), other.samples.end());
    constexpr float minGain = 1e-6f;
    if (Distribute(samples, flipped) > SquaredErrors(one) + SquaredErrors(other) - minGain) return false;

    std::erase(points[one.points[b]].triangles, index);
    std::erase(points[one.points[a]].triangles, neighbour);
    points[other.points[d]].triangles.push_back(index);
    points[one.points[c]].triangles.push_back(neighbour);
    one = std::move(flipped[0]);
    other = std::move(flipped[1]);
    return true;
  }
  // Returns the triangle beyond an edge, or the same one if there isn't exactly one with the same attributes.
  uint32_t NeighbourAt(uint32_t index, int edge) const {
    const Triangle& triangle = triangles[index];
    if (triangle.IsRemoved()) return index;
    const uint32_t a = triangle.points[edge], b = triangle.points[(edge + 1) % 3];
    uint32_t found = index;
    for (uint32_t other : points[a].triangles) {
      const int atB = triangles[other].Find(b);
      if (other == index || atB < 0) continue;
      const bool isBeyond = triangles[other].points[(atB + 1) % 3] == a;
      if (found != index || !isBeyond || !HaveSameAttributes(triangle, triangles[other])) return index;
      found = other;
    }
    return found;
  }
  static bool HaveSameAttributes(const Triangle& one, const Triangle& other) {
    const auto isSame = [&](uint32_t attributes) { return attributes == one.attributes[0]; };
    return std::all_of(one.attributes, one.attributes + 3, isSame) &&
           std::all_of(other.attributes, other.attributes + 3, isSame);
  }
  static bool IsNarrow(const Triangle& triangle) {  // or in reverse order
    constexpr float minRoundness = .02f;
    const glm::vec3 a = triangle.vertices[0].position, b = triangle.vertices[1].position,
                    c = triangle.vertices[2].position;
    const float longest = std::max({glm::distance(a, b), glm::distance(b, c), glm::distance(c, a)});
    return glm::dot(AreaVector(a, b, c), triangle.normal) < minRoundness * longest * longest;
  }
  // Moves each sample into the triangle that contains it. Returns the sum of their squared errors.
  static float Distribute(const std::vector<LightSample>& samples, std::array<Triangle, 2>& to) {
    for (Triangle& triangle : to) triangle.samples.clear();
    for (const LightSample& sample : samples) {
      const bool isInFirst = InterpolatedAt(sample, to[0]).minWeight > InterpolatedAt(sample, to[1]).minWeight;
      to[isInFirst ? 0 : 1].samples.push_back(sample);
    }
    return SquaredErrors(to[0]) + SquaredErrors(to[1]);
  }
  static float SquaredErrors(const Triangle& triangle) {
    float sum = 0;
    for (const LightSample& sample : triangle.samples) {
      const glm::vec3 error = InterpolatedAt(sample, triangle).shown - sample.shown;
      sum += glm::dot(error, error);
    }
    return sum;
  }

  // ---- effect of the planned collapse on the light

  bool IsGround() const { return triangles[moved[0].index].IsGround(); }  // errors are most visible there

  // A sliver would stretch the light of its vertices into a streak.
  bool CausesStreaks() const {
    constexpr float maxContrast = .14f;
    const float minSafeRoundness = IsGround() ? .2f : .06f;
    return std::any_of(moved.begin(), moved.end(), [&](const MovedTriangle& m) {
      if (m.roundness > minSafeRoundness) return false;
      const Triangle& triangle = triangles[m.index];
      const glm::vec3 a = m.to->shown, b = triangle.vertices[(m.vertex + 1) % 3].shown,
                      c = triangle.vertices[(m.vertex + 2) % 3].shown;
      const glm::vec3 contrast = glm::max(a, glm::max(b, c)) - glm::min(a, glm::min(b, c));
      return contrast.x + contrast.y + contrast.z > maxContrast;
    });
  }
  // Returns the largest difference at any sample, or some value above `max`. If most samples differ, the error is more
  // visible than a spot, and counts up to twice as much.
  float LightError(uint32_t from, float max) const {
    float largest = 0, squares = 0, count = 0;
    EachSample(from, [&](const LightSample& sample, uint32_t attributes) {
      glm::vec3 shown;
      if (largest > max || !FindMoved(sample, attributes, shown)) return;
      const glm::vec3 difference = glm::abs(shown - sample.shown);
      const float error = (difference.x + difference.y + difference.z) / 3;
      largest = std::max(largest, error);
      squares += error * error;
      ++count;
    });
    return std::max(largest, 2 * std::sqrt(squares / std::max(count, 1.f)));
  }
  // Visits the vertices at a point, once for all with the same attributes, and the samples in its triangles.
  template <class F>
  void EachSample(uint32_t point, F f) const {
    for (const Replacement& replacement : replacements) {
      bool isFirst = true;
      for (uint32_t index : points[point].triangles) {
        const Triangle& triangle = triangles[index];
        const int i = triangle.Find(point);
        if (triangle.attributes[i] != replacement.attributes) continue;
        const Vertex& vertex = triangle.vertices[i];
        if (std::exchange(isFirst, false) && !IsHidden(vertex.light))
          f(LightSample{vertex.position, vertex.shown}, replacement.attributes);
        for (const LightSample& sample : triangle.samples) f(sample, replacement.attributes);
      }
    }
  }
  // Finds the moved triangle that will contain a sample, and interpolates its colour there.
  const MovedTriangle* FindMoved(const LightSample& sample, uint32_t attributes, glm::vec3& shown) const {
    const MovedTriangle* found = nullptr;
    float best = -1e9f;
    for (const MovedTriangle& m : moved) {
      const Triangle& triangle = triangles[m.index];
      if (triangle.attributes[m.vertex] != attributes) continue;
      const Interpolated there(sample.position, *m.to, triangle.vertices[(m.vertex + 1) % 3],
                               triangle.vertices[(m.vertex + 2) % 3], triangle.normal);
      if (there.minWeight <= best) continue;
      best = there.minWeight;
      found = &m;
      shown = there.shown;
    }
    return found;
  }

  // ---- collapse

  void Collapse(uint32_t from, uint32_t to) {
    PlanCollapse(from, to);
    // The plan refers to triangles that are about to change.
    std::vector<std::pair<uint32_t, LightSample>> movedSamples;
    EachSample(from, [&](const LightSample& sample, uint32_t attributes) {
      glm::vec3 shown;
      if (const MovedTriangle* m = FindMoved(sample, attributes, shown)) movedSamples.emplace_back(m->index, sample);
    });
    std::vector<Vertex> newVertices;
    for (const MovedTriangle& m : moved) newVertices.push_back(*m.to);

    for (uint32_t index : points[from].triangles) {
      Triangle& triangle = triangles[index];
      triangle.samples.clear();
      if (triangle.Find(to) < 0) continue;
      for (uint32_t point : triangle.points)
        if (point != from) std::erase(points[point].triangles, index);
      triangle.Remove();
    }
    for (size_t i = 0; i < moved.size(); ++i) {
      const MovedTriangle& m = moved[i];
      triangles[m.index].vertices[m.vertex] = newVertices[i];
      triangles[m.index].points[m.vertex] = to;
      points[to].triangles.push_back(m.index);
    }
    for (auto& [index, sample] : movedSamples) triangles[index].samples.push_back(sample);
    points[from].triangles.clear();
  }

  float tolerance, maxEdge;
  std::vector<Point> points;
  std::vector<Triangle> triangles;
  // The planned collapse.
  std::vector<Replacement> replacements;
  std::vector<MovedTriangle> moved;
  float minRoundness = 1, longestEdge = 0;
  std::vector<uint32_t> neighbours;
};
}  // namespace

std::vector<std::vector<LightSample>> SimplifyTriangles(MapTriangles& triangles, float tolerance, float maxEdge) {
  Simplifier simplifier(triangles, tolerance, maxEdge);
  simplifier.Run();
  auto samples = simplifier.MoveTo(triangles.BackBuffer());
  triangles.SwapBuffers();
  return samples;
}
}  // namespace engine
