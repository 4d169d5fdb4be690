#include "map_light.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>

namespace engine {
using Vertex = MapTriangles::Vertex;

static std::vector<RayTree::Triangle> TrianglesOf(const MapTriangles& faces) {
  std::vector<RayTree::Triangle> all;
  for (size_t i = 0; i < faces.vertices.size(); i += 3) {
    const Vertex* c = &faces.vertices[i];
    all.push_back({c[0].position, c[1].position - c[0].position, c[2].position - c[0].position, uint32_t(i / 3)});
  }
  return all;
}

MapLight::MapLight(const MapTriangles& solids, const MapLamps& l) : lamps(l) {
  constexpr int count = 224;
  for (int i = 0; i < count; ++i) {
    const float y = 1 - (float(i) + .5f) * 2 / float(count), r = std::sqrt(1 - y * y), a = float(i) * 2.399963f;
    directions.emplace_back(std::cos(a) * r, y, std::sin(a) * r);
  }
  const std::vector<RayTree::Triangle> all = TrianglesOf(solids);
  std::vector<glm::vec3> colours;
  for (size_t i = 0; i < all.size(); ++i) {
    const glm::vec3 colour = solids.SurfaceOf(solids.vertices[i * 3]).colour;
    colours.push_back(colour * colour);
  }
  tree = std::make_unique<RayTree>(all);
  // First the reflections of sun and lamps, then also the reflections of those.
  reflected.assign(all.size(), glm::vec3(0));
  for (int bounce = 0; bounce < 2; ++bounce) {
    std::vector<glm::vec3> next(all.size());
    InParallel(all.size(), [&](size_t i) {
      const glm::vec3 normal = glm::normalize(glm::cross(all[i].ab, all[i].ac)),
                      at = all[i].a + (all[i].ab + all[i].ac) / 3.f + normal * .03f;
      glm::vec3 light = lamps.sky * .3f;
      if (bounce) {
        const glm::vec4 around = Gather(at, normal, 0, 4);
        light = glm::vec3(around) / around.w;
      }
      if (const float s = glm::dot(normal, lamps.sun); s > 0 && !tree->Any(at, lamps.sun, 200))
        light += lamps.sunColour * s;
      next[i] = colours[i] * (light + Lamps(at, normal));
    });
    reflected = std::move(next);
  }
}

glm::vec4 MapLight::Gather(glm::vec3 at, glm::vec3 normal, size_t first, size_t step) const {
  glm::vec4 sum(0);  // w: sum of weights
  for (size_t i = first; i < directions.size(); i += step) {
    const float w = glm::dot(directions[i], normal);
    if (w < .03f) continue;
    const RayTree::Hit hit = tree->First(at, directions[i], 60);
    glm::vec3 light(0);
    if (!hit.triangle) light = glm::mix(lamps.soil, lamps.sky, directions[i].y * .5f + .5f);
    else if (!hit.inside) light = reflected[hit.triangle->tag];
    sum += glm::vec4(light, 1) * w;
  }
  return sum;
}
glm::vec3 MapLight::Lamps(glm::vec3 at, glm::vec3 normal) const {
  glm::vec3 sum(0);
  for (const MapLamps::Lamp& lamp : lamps.lamps) {
    const glm::vec3 direction = lamp.at - at;
    const float far = glm::length(direction), near = 1 - far * far / (lamp.range * lamp.range),
                l = glm::dot(direction, normal) / far;
    if (near > 0 && l > 0 && !tree->Any(at, direction / far, far - .05f)) sum += lamp.colour * (near * near * l);
  }
  return sum;
}
// Two directions along a face, at right angles.
static std::pair<glm::vec3, glm::vec3> AxesOf(glm::vec3 normal) {
  const glm::vec3 aside =
      glm::normalize(glm::cross(normal, std::abs(normal.y) < .9f ? glm::vec3(0, 1, 0) : glm::vec3(1, 0, 0)));
  return {aside, glm::cross(normal, aside)};
}
// Inside a solid, or with another one so close in front that nobody can see it.
bool MapLight::IsCovered(glm::vec3 at, glm::vec3 normal) const {
  const glm::vec3 above = at + normal * .03f;
  const RayTree::Hit hit = tree->Nearest(above, normal, 100);
  if (hit.triangle && (hit.inside || hit.distance < .15f)) return true;
  // Another solid that sticks into the covering one may be hit first. To the sides, rays still hit the back faces.
  const auto [aside, up] = AxesOf(normal);
  for (const glm::vec3 across : {aside, up})
    if (tree->Nearest(above, across, .5f).inside && tree->Nearest(above, -across, .5f).inside) return true;
  return false;
}
// Averages a patch instead of a single point. The next corner may be far away, and the shade of a small stone would
// spread as far. Covered points don't count. Neither do those beyond the end of the face or behind a wall: the corners
// of most walls are inside the next one, and the daylight behind that would shine into the room.
MapLight::Place MapLight::At(glm::vec3 at, glm::vec3 normal) const {
  constexpr int count = 8;
  constexpr float lift = .03f;
  const auto [aside, up] = AxesOf(normal);
  const glm::vec3 above = at + normal * lift;
  const bool isOpen = !IsCovered(at, normal);
  auto isOnFace = [&](glm::vec3 p) {
    const RayTree::Hit below = tree->Nearest(p, -normal, lift + .1f);
    return below.triangle && !below.inside;
  };
  auto isBehindWall = [&](glm::vec3 p) {
    const float distance = glm::distance(p, above);
    return tree->Any(p, (above - p) / distance, distance);
  };
  // Points inside a wall have no view of the face, and narrow faces have hardly any points on them.
  enum { InView, OnFace, Anywhere };
  std::vector<glm::vec3> points;
  for (const int allowed : {InView, OnFace, Anywhere}) {
    if (allowed == InView && !isOpen) continue;
    for (float wide = isOpen ? .16f : .32f; wide < (allowed == Anywhere ? 4 : 1); wide *= 2) {
      points.clear();
      for (int i = 0; i < count; ++i) {
        const float angle = (float(i) + .5f) * glm::two_pi<float>() / count, away = wide * (i % 2 ? 1.f : .5f);
        const glm::vec3 p = above + (aside * std::cos(angle) + up * std::sin(angle)) * away;
        if (IsCovered(p - normal * lift, normal) || (allowed != Anywhere && !isOnFace(p)) ||
            (allowed == InView && isBehindWall(p)))
          continue;
        points.push_back(p);
      }
      if (points.size() < 2) continue;
      glm::vec4 around(0);
      glm::vec3 ofLamps(0);
      for (size_t i = 0; i < points.size(); ++i) {
        around += Gather(points[i], normal, i, points.size());
        ofLamps += Lamps(points[i], normal);
      }
      const glm::vec3 light = glm::vec3(around) / around.w + ofLamps / float(points.size());
      return {glm::min(glm::sqrt(light / brightest), glm::vec3(1)), wide < .5f};
    }
  }
  return {glm::vec3(.3f), false};
}

// Players are never outside the map, so they don't see undersides of the ground and backs of the outer walls. Roofs
// always count as visible, since there may be a view down on them.
bool MapLight::LooksOutside(glm::vec3 at, glm::vec3 normal) const {
  if (normal.y > .1f) return false;
  for (size_t i = 0; i < directions.size(); i += 3)
    if (glm::dot(directions[i], normal) > .03f && tree->Any(at + normal * .06f, directions[i], 200)) return false;
  return true;
}
std::string MapLight::FindInvisible(const MapTriangles& faces) const {
  const RayTree own(TrianglesOf(faces));
  std::string buried(faces.Count(), 0);
  InParallel(buried.size(), [&](size_t i) {
    const Vertex* c = &faces.vertices[i * 3];
    const glm::vec3 middle = (c[0].position + c[1].position + c[2].position) / 3.f,
                    normal = glm::normalize(glm::cross(c[1].position - c[0].position, c[2].position - c[0].position));
    if (normal.x != normal.x) return void(buried[i] = 1);
    auto isUnseen = [&](glm::vec3 p) {  // inside other solids, or facing out of the map
      return own.Nearest(p + normal * .002f, normal, 100).inside || LooksOutside(p, normal);
    };
    // Two samples per metre: between two dunes, only a corner of the ground may be visible.
    const float longest =
        std::max({glm::distance(c[0].position, c[1].position), glm::distance(c[1].position, c[2].position),
                  glm::distance(c[2].position, c[0].position)});
    const int steps = std::clamp(int(longest * 2), 1, 24);
    buried[i] = isUnseen(middle);
    for (int a = 0; buried[i] && a <= steps; ++a)
      for (int b = 0; buried[i] && a + b <= steps; ++b) {
        const glm::vec3 at =
            c[0].position +
            ((c[1].position - c[0].position) * float(a) + (c[2].position - c[0].position) * float(b)) / float(steps);
        buried[i] = isUnseen(glm::mix(at, middle, .06f));
      }
  });
  return buried;
}

// ---- cache

namespace {
int Rounded(float x) {  // like std::round, but without a function call
  const int whole = int(x);
  const float rest = x - float(whole);
  return whole + (rest >= .5f) - (rest <= -.5f);
}
uint64_t KeyOf(glm::vec3 at, glm::vec3 normal) {  // the same for all points within a centimetre
  auto index = [](float x) { return uint64_t(Rounded(x * 100) + 30000); };
  auto direction = [](float x) { return uint64_t(Rounded(x * 7) + 7); };
  return index(at.x) << 46 | index(at.y) << 29 | index(at.z) << 12 | direction(normal.x) << 8 |
         direction(normal.y) << 4 | direction(normal.z);
}
}  // namespace

uint32_t LightCache::Request(glm::vec3 at, glm::vec3 normal) {
  const size_t known = points.All().size();
  const uint32_t index = points.Of(KeyOf(at, normal));
  if (index == known) requested.emplace_back(at, normal);
  return index;
}
void LightCache::Calculate() {
  const size_t first = found.size();
  found.resize(first + requested.size());
  InParallel(requested.size(), [&](size_t i) { found[first + i] = light.At(requested[i].first, requested[i].second); });
  requested.clear();
}
}  // namespace engine
