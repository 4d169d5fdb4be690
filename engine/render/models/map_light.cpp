#include "map_light.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>

namespace engine {
using Vertex = MapTriangles::Vertex;

namespace {
constexpr float lift = .03f;    // metres above a surface where rays start, so that they don't hit it
constexpr float mapSize = 200;  // metres; no ray has to go farther
// With much fewer, the light of neighbouring points would differ visibly.
constexpr int directionCount = 896;

std::vector<RayTree::Triangle> RayTrianglesOf(const MapTriangles& triangles) {
  std::vector<RayTree::Triangle> out;
  for (size_t i = 0; i < triangles.vertices.size(); i += 3) {
    const glm::vec3 a = triangles.vertices[i].position, b = triangles.vertices[i + 1].position,
                    c = triangles.vertices[i + 2].position;
    out.push_back({a, b - a, c - a, uint32_t(i / 3)});
  }
  return out;
}

// A Fibonacci sphere: evenly distributed, however many there are.
std::vector<glm::vec3> EvenDirections(int count) {
  constexpr float goldenAngle = 2.399963f;
  std::vector<glm::vec3> out;
  for (int i = 0; i < count; ++i) {
    const float y = 1 - (float(i) + .5f) * 2 / float(count), radius = std::sqrt(1 - y * y),
                angle = float(i) * goldenAngle;
    out.emplace_back(std::cos(angle) * radius, y, std::sin(angle) * radius);
  }
  return out;
}

std::pair<glm::vec3, glm::vec3> TangentsOf(glm::vec3 normal) {
  const glm::vec3 other = std::abs(normal.y) < .9f ? glm::vec3(0, 1, 0) : glm::vec3(1, 0, 0);
  const glm::vec3 tangent = glm::normalize(glm::cross(normal, other));
  return {tangent, glm::cross(normal, tangent)};
}
}  // namespace

// ---- light

// Two passes of radiosity: first each triangle reflects the light of sun and lamps, then also these reflections.
MapLight::MapLight(const MapTriangles& solids, const MapLamps& l)
    : lamps(l), directions(EvenDirections(directionCount)) {
  const std::vector<RayTree::Triangle> triangles = RayTrianglesOf(solids);
  tree = std::make_unique<RayTree>(triangles);
  // Lamps shine through the lanterns around them, but not through a ceiling above them.
  constexpr float lampRadius = .6f;  // metres
  for (const MapLamps::Lamp& lamp : lamps.lamps)
    for (const glm::vec3 direction : EvenDirections(pointsPerLamp)) {
      const RayTree::Hit hit = tree->First(lamp.position, direction, lampRadius);
      lampPoints.push_back(lamp.position + direction * (hit.triangle ? hit.distance * .5f : lampRadius));
    }
  reflected.assign(triangles.size(), glm::vec3(0));
  for (const bool hasReflections : {false, true}) {
    std::vector<glm::vec3> next(triangles.size());
    InParallel(triangles.size(), [&](size_t i) {
      const glm::vec3 colour = solids.SurfaceOf(solids.vertices[i * 3]).colour;
      next[i] = colour * colour * Illuminate(triangles[i], hasReflections);
    });
    reflected = std::move(next);
  }
}

// The light that falls on the centre of a triangle, including direct sunlight.
glm::vec3 MapLight::Illuminate(const RayTree::Triangle& triangle, bool hasReflections) const {
  const glm::vec3 normal = glm::normalize(glm::cross(triangle.ab, triangle.ac)),
                  position = triangle.a + (triangle.ab + triangle.ac) / 3.f + normal * lift;
  glm::vec3 light = lamps.sky * .3f;
  if (hasReflections) {
    const glm::vec4 around = Gather(position, normal, 0, 4);
    light = glm::vec3(around) / around.w;
  }
  const float cosine = glm::dot(normal, lamps.sun);
  if (cosine > 0 && !tree->Any(position, lamps.sun, mapSize)) light += lamps.sunColour * cosine;
  return light + LampLight(position, normal, 0, 4);
}

// Sums up the light from the sky and from reflections, for every `step`th direction from `first` on. w is the sum of
// their weights.
glm::vec4 MapLight::Gather(glm::vec3 position, glm::vec3 normal, size_t first, size_t step) const {
  constexpr float reach = 60;  // metres
  glm::vec4 sum(0);
  for (size_t i = first; i < directions.size(); i += step) {
    const float cosine = glm::dot(directions[i], normal);
    if (cosine < .03f) continue;
    const RayTree::Hit hit = tree->First(position, directions[i], reach);
    glm::vec3 light(0);
    if (!hit.triangle) light = glm::mix(lamps.soil, lamps.sky, directions[i].y * .5f + .5f);
    else if (!hit.inside) light = reflected[hit.triangle->tag];
    sum += glm::vec4(light, 1) * cosine;
  }
  return sum;
}

// Samples only every `step`th point of each lamp from `first` on.
glm::vec3 MapLight::LampLight(glm::vec3 position, glm::vec3 normal, size_t first, size_t step) const {
  glm::vec3 sum(0);
  for (size_t i = 0; i < lamps.lamps.size(); ++i) {
    const MapLamps::Lamp& lamp = lamps.lamps[i];
    const glm::vec3 toLamp = lamp.position - position;
    const float distance = glm::length(toLamp), falloff = 1 - distance * distance / (lamp.range * lamp.range),
                cosine = glm::dot(toLamp, normal) / distance;
    if (falloff <= 0 || cosine <= 0) continue;
    int visible = 0, all = 0;
    for (size_t point = first; point < pointsPerLamp; point += step, ++all) {
      const glm::vec3 toPoint = lampPoints[i * pointsPerLamp + point] - position;
      const float reach = glm::length(toPoint);
      visible += !tree->Any(position, toPoint / reach, reach - .05f);
    }
    sum += lamp.colour * (falloff * falloff * cosine * float(visible) / float(all));
  }
  return sum;
}

// Inside a solid, or with another one so close in front that nobody can see it.
bool MapLight::IsCovered(glm::vec3 position, glm::vec3 normal) const {
  constexpr float minGap = .15f;  // metres
  const glm::vec3 above = position + normal * lift;
  const RayTree::Hit hit = tree->Nearest(above, normal, 100);
  if (hit.triangle && (hit.inside || hit.distance < minGap)) return true;
  // Another solid that sticks into the covering one may be hit first. To the sides, rays still hit the back faces.
  const auto [tangent, bitangent] = TangentsOf(normal);
  for (const glm::vec3 across : {tangent, bitangent})
    if (tree->Nearest(above, across, .5f).inside && tree->Nearest(above, -across, .5f).inside) return true;
  return false;
}

// Points on two circles around a position, as far as they are allowed. Covered points never are.
std::vector<glm::vec3> MapLight::PointsAround(glm::vec3 position, glm::vec3 normal, float radius,
                                              Points allowed) const {
  constexpr int count = 8;
  const auto [tangent, bitangent] = TangentsOf(normal);
  const glm::vec3 centre = position + normal * lift;
  auto isOnSurface = [&](glm::vec3 point) {
    const RayTree::Hit below = tree->Nearest(point, -normal, lift + .1f);
    return below.triangle && !below.inside;
  };
  auto isBehindWall = [&](glm::vec3 point) {
    const float distance = glm::distance(point, centre);
    return tree->Any(point, (centre - point) / distance, distance);
  };
  std::vector<glm::vec3> out;
  for (int i = 0; i < count; ++i) {
    const float angle = (float(i) + .5f) * glm::two_pi<float>() / count, distance = radius * (i % 2 ? 1.f : .5f);
    const glm::vec3 point = centre + (tangent * std::cos(angle) + bitangent * std::sin(angle)) * distance;
    if (IsCovered(point - normal * lift, normal)) continue;
    if (allowed != Points::Anywhere && !isOnSurface(point)) continue;
    if (allowed == Points::InView && isBehindWall(point)) continue;
    out.push_back(point);
  }
  return out;
}

glm::vec3 MapLight::AverageLight(const std::vector<glm::vec3>& points, glm::vec3 normal) const {
  glm::vec4 around(0);
  glm::vec3 ofLamps(0);
  for (size_t i = 0; i < points.size(); ++i) {
    around += Gather(points[i], normal, i, points.size());  // each point has its share of the directions
    ofLamps += LampLight(points[i], normal, i, points.size());
  }
  return glm::vec3(around) / around.w + ofLamps / float(points.size());
}

// Averages a patch instead of a single point. The next vertex may be far away, and the shade of a small stone would
// spread as far. Points beyond the end of the surface or behind a wall don't count: the corners of most walls are
// inside the next one, and the daylight behind that would shine into the room.
MapLight::Sample MapLight::At(glm::vec3 position, glm::vec3 normal) const {
  const bool isCovered = IsCovered(position, normal);
  // Points inside a wall have no view of the surface, and narrow surfaces have hardly any points on them.
  for (const Points allowed : {Points::InView, Points::OnSurface, Points::Anywhere}) {
    if (allowed == Points::InView && isCovered) continue;
    const float maxRadius = allowed == Points::Anywhere ? 4 : 1;  // metres
    for (float radius = isCovered ? .32f : .16f; radius < maxRadius; radius *= 2) {
      const std::vector<glm::vec3> points = PointsAround(position, normal, radius, allowed);
      if (points.size() < 2) continue;
      const glm::vec3 light = AverageLight(points, normal);
      return {glm::min(glm::sqrt(light / brightest), glm::vec3(1)), isCovered || radius >= .5f};
    }
  }
  return {glm::vec3(.3f), true};
}

// ---- visibility

// Players are never outside the map, so they don't see undersides of the ground and backs of the outer walls. Roofs
// always count as visible, since there may be a view down on them.
bool MapLight::LooksOutside(glm::vec3 position, glm::vec3 normal) const {
  if (normal.y > .1f) return false;
  for (size_t i = 0; i < directions.size(); i += 3)
    if (glm::dot(directions[i], normal) > .03f && tree->Any(position + normal * .06f, directions[i], mapSize))
      return false;
  return true;
}

// Tests the centre of a triangle, and then a grid of points.
bool MapLight::IsInvisible(const Vertex* triangle, const RayTree& visibleSolids) const {
  const glm::vec3 a = triangle[0].position, b = triangle[1].position, c = triangle[2].position;
  const glm::vec3 centre = (a + b + c) / 3.f, normal = glm::normalize(glm::cross(b - a, c - a));
  if (std::isnan(normal.x)) return true;  // without an area
  auto isUnseen = [&](glm::vec3 point) {
    const bool isInSolid = visibleSolids.Nearest(point + normal * .002f, normal, 100).inside;
    return isInSolid || LooksOutside(point, normal);
  };
  if (!isUnseen(centre)) return false;
  // Two points per metre: between two dunes, only a tip of the ground may be visible.
  const float longest = std::max({glm::distance(a, b), glm::distance(b, c), glm::distance(c, a)});
  const int steps = std::clamp(int(longest * 2), 1, 24);
  for (int u = 0; u <= steps; ++u)
    for (int v = 0; u + v <= steps; ++v) {
      const glm::vec3 point = a + ((b - a) * float(u) + (c - a) * float(v)) / float(steps);
      if (!isUnseen(glm::mix(point, centre, .06f))) return false;
    }
  return true;
}
std::string MapLight::FindInvisible(const MapTriangles& triangles) const {
  const RayTree visibleSolids(RayTrianglesOf(triangles));
  std::string isInvisible(triangles.Count(), 0);
  InParallel(isInvisible.size(),
             [&](size_t i) { isInvisible[i] = IsInvisible(&triangles.vertices[i * 3], visibleSolids); });
  return isInvisible;
}

// ---- cache

namespace {
int Rounded(float x) {  // like std::round, but without a function call
  const int whole = int(x);
  const float rest = x - float(whole);
  return whole + (rest >= .5f) - (rest <= -.5f);
}
// The same for all points within a centimetre whose normals are similar. Positions may be up to 300 m from the origin.
uint64_t KeyOf(glm::vec3 position, glm::vec3 normal) {
  uint64_t key = 0;
  for (int axis = 0; axis < 3; ++axis) key = key << 17 | uint64_t(Rounded(position[axis] * 100) + 30000);
  for (int axis = 0; axis < 3; ++axis) key = key << 4 | uint64_t(Rounded(normal[axis] * 7) + 7);
  return key;
}
}  // namespace

uint32_t LightCache::Request(glm::vec3 position, glm::vec3 normal) {
  const size_t known = points.All().size();
  const uint32_t index = points.Of(KeyOf(position, normal));
  if (index == known) requested.push_back({position, normal});
  return index;
}
void LightCache::Calculate() {
  const size_t first = results.size();
  results.resize(first + requested.size());
  InParallel(requested.size(),
             [&](size_t i) { results[first + i] = light.At(requested[i].position, requested[i].normal); });
  requested.clear();
}
}  // namespace engine
