#include "map_light.h"

#include <algorithm>
#include <cmath>

namespace engine {
using Corner = MapFaces::Corner;

MapLight::MapLight(const MapFaces& solids, const MapLamps& l) : lamps(l) {
  constexpr int count = 224;
  for (int i = 0; i < count; ++i) {
    const float y = 1 - (float(i) + .5f) * 2 / float(count), r = std::sqrt(1 - y * y), a = float(i) * 2.399963f;
    ways.emplace_back(std::cos(a) * r, y, std::sin(a) * r);
  }
  std::vector<RayTree::Triangle> all;
  std::vector<glm::vec3> colours;
  for (size_t i = 0; i < solids.Count(); ++i) {
    const Corner* c = &solids.corners[i * 3];
    all.push_back({c[0].at, c[1].at - c[0].at, c[2].at - c[0].at, uint32_t(i)});
    colours.push_back(solids.Of(c[0]).colour * solids.Of(c[0]).colour);
  }
  tree = std::make_unique<RayTree>(all);
  // First what the sun and lamps light up, then what that lights up in turn.
  thrownBack.assign(all.size(), glm::vec3(0));
  for (int bounce = 0; bounce < 2; ++bounce) {
    std::vector<glm::vec3> next(all.size());
    InParallel(all.size(), [&](size_t i) {
      const glm::vec3 normal = glm::normalize(glm::cross(all[i].ab, all[i].ac)),
                      at = all[i].a + (all[i].ab + all[i].ac) / 3.f + normal * .03f;
      glm::vec3 light = bounce ? Around(at, normal, 4) : lamps.sky * .3f;
      if (const float s = glm::dot(normal, lamps.sun); s > 0 && !tree->Any(at, lamps.sun, 200))
        light += lamps.sunColour * s;
      next[i] = colours[i] * (light + Lamps(at, normal));
    });
    thrownBack = std::move(next);
  }
}

glm::vec3 MapLight::Around(glm::vec3 at, glm::vec3 normal, size_t step) const {
  glm::vec3 sum(0);
  float weight = 0;
  for (size_t i = 0; i < ways.size(); i += step) {
    const float w = glm::dot(ways[i], normal);
    if (w < .03f) continue;
    weight += w;
    const RayTree::Hit hit = tree->First(at, ways[i], 60);
    if (!hit.triangle) sum += w * glm::mix(lamps.soil, lamps.sky, ways[i].y * .5f + .5f);
    else if (!hit.inside) sum += w * thrownBack[hit.triangle->tag];
  }
  return weight > 0 ? sum / weight : lamps.sky;
}
glm::vec3 MapLight::Lamps(glm::vec3 at, glm::vec3 normal) const {
  glm::vec3 sum(0);
  for (const MapLamps::Lamp& lamp : lamps.lamps) {
    const glm::vec3 way = lamp.at - at;
    const float far = glm::length(way), near = 1 - far * far / (lamp.range * lamp.range),
                l = glm::dot(way, normal) / far;
    if (near > 0 && l > 0 && !tree->Any(at, way / far, far - .05f)) sum += lamp.colour * (near * near * l);
  }
  return sum;
}
glm::vec3 MapLight::At(glm::vec3 at, glm::vec3 normal) const {
  const glm::vec3 from = at + normal * .03f;
  return glm::min(glm::sqrt((Around(from, normal, 1) + Lamps(from, normal)) / brightest), glm::vec3(1));
}

// Nobody stands out there: undersides of the ground, backs of the walls round the map. Of roofs one may always look
// down on some.
bool MapLight::LooksOutside(glm::vec3 at, glm::vec3 normal) const {
  if (normal.y > .1f) return false;
  for (size_t i = 0; i < ways.size(); i += 3)
    if (glm::dot(ways[i], normal) > .03f && tree->Any(at + normal * .06f, ways[i], 200)) return false;
  return true;
}
std::string MapLight::FindBuried(const MapFaces& faces) const {
  std::string buried(faces.Count(), 0);
  InParallel(buried.size(), [&](size_t i) {
    const Corner* c = &faces.corners[i * 3];
    const glm::vec3 middle = (c[0].at + c[1].at + c[2].at) / 3.f,
                    normal = glm::normalize(glm::cross(c[1].at - c[0].at, c[2].at - c[0].at));
    if (normal.x != normal.x) return void(buried[i] = 1);
    auto isUnseen = [&](glm::vec3 p) {  // inside of others, or outside of all
      return tree->IsInside(p + normal * .06f, normal) || LooksOutside(p, normal);
    };
    // Twice a metre: between two dunes a corner of the ground may be all that is seen of it.
    const float longest =
        std::max({glm::distance(c[0].at, c[1].at), glm::distance(c[1].at, c[2].at), glm::distance(c[2].at, c[0].at)});
    const int steps = std::clamp(int(longest * 2), 1, 24);
    buried[i] = isUnseen(middle);
    for (int a = 0; buried[i] && a <= steps; ++a)
      for (int b = 0; buried[i] && a + b <= steps; ++b) {
        const glm::vec3 at = c[0].at + ((c[1].at - c[0].at) * float(a) + (c[2].at - c[0].at) * float(b)) / float(steps);
        buried[i] = isUnseen(glm::mix(at, middle, .06f));
      }
  });
  return buried;
}

// ---- what is known

namespace {
int Rounded(float x) {  // as std::round does it, without the call
  const int whole = int(x);
  const float rest = x - float(whole);
  return whole + (rest >= .5f) - (rest <= -.5f);
}
uint64_t KeyOf(glm::vec3 at, glm::vec3 normal) {  // within a centimetre, alike
  auto index = [](float x) { return uint64_t(Rounded(x * 100) + 30000); };
  auto way = [](float x) { return uint64_t(Rounded(x * 7) + 7); };
  return index(at.x) << 46 | index(at.y) << 29 | index(at.z) << 12 | way(normal.x) << 8 | way(normal.y) << 4 |
         way(normal.z);
}
}  // namespace

KnownLight::KnownLight(std::function<const MapLight&()> l, std::string k) : light(std::move(l)), kept(std::move(k)) {
  points.Expect(kept.size() / 3);
}
uint32_t KnownLight::Ask(glm::vec3 at, glm::vec3 normal) {
  const size_t known = points.All().size();
  const uint32_t index = points.Of(KeyOf(at, normal));
  if (index == known && kept.size() < (known + 1) * 3) asked.emplace_back(at, normal);
  return index;
}
void KnownLight::Answer() {
  if (asked.empty()) return;
  isNew = true;
  const size_t first = points.All().size() - asked.size();
  kept.resize(points.All().size() * 3);
  const MapLight& l = light();
  InParallel(asked.size(), [&](size_t i) {
    const glm::vec3 found = glm::round(l.At(asked[i].first, asked[i].second) * 255.f);
    for (int k = 0; k < 3; ++k) kept[(first + i) * 3 + size_t(k)] = char(uint8_t(found[k]));
  });
  asked.clear();
}
}  // namespace engine
