#include "still_map.h"

#include <algorithm>
#include <bit>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <glm/gtc/constants.hpp>
#include <thread>
#include <unordered_map>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/render/scene/light.h"
#include "rays.h"

namespace engine {
COMPONENT(StillLamp, Component, colour, intensity, range)
COMPONENT(StillMap, Component, light, kept)

namespace {
constexpr float cellSide = 8;   // as wide as the plates of the ground, so few faces have to be cut
constexpr float brightest = 4;  // light is kept as the root of its part of this
constexpr float shadeSide = 2;  // of the cells in which what moves asks for its light

struct Corner {
  glm::vec3 at, normal, colour;
  float gloss;
  bool glows, clear;  // clear: light passes from its other side
};

void InParallel(size_t count, const std::function<void(size_t)>& work) {
  const size_t threads = std::clamp<size_t>(std::thread::hardware_concurrency(), 1, 8);
  std::vector<std::thread> all;
  for (size_t t = 0; t < threads; ++t)
    all.emplace_back([&, t] {
      for (size_t i = t; i < count; i += threads) work(i);
    });
  for (auto& t : all) t.join();
}

// ---- what there is

float Noise(glm::vec3 p) {  // 0 to 1, the same for the same place
  const float s = std::sin(glm::dot(p, glm::vec3(12.9898f, 78.233f, 37.719f))) * 43758.5453f;
  return s - std::floor(s);
}
float Clouded(glm::vec2 p) {  // soft patches
  const glm::vec2 i = glm::floor(p), f = glm::smoothstep(glm::vec2(0), glm::vec2(1), p - i);
  auto n = [&](float x, float y) { return Noise({i.x + x, 0, i.y + y}); };
  return glm::mix(glm::mix(n(0, 0), n(1, 0), f.x), glm::mix(n(0, 1), n(1, 1), f.x), f.y);
}

// Small things are simple already where a large one still has all its details.
Model::Level LevelFor(Model::Level joined, const Model& part, float size) {
  if (joined == Model::Shadow) return joined;
  if (part.radius * size > cellSide) return Model::Near;  // it lies in several cells: they must fit together
  constexpr float nearest[] = {3, 8, 29};                 // metres from the eye; 467 pixels: a metre, a metre away
  const float seen = std::min(part.detailRadius * size, 5.f) * 467 / nearest[joined];
  return std::max(joined, seen > 160 ? Model::Near : seen > 60 ? Model::Middle : Model::Far);
}

void AddPart(const ModelRenderer& r, Model::Level joined, std::vector<Corner>& out) {
  const glm::mat4 place = r.BoneMatrix(0);
  const glm::mat3 turn = glm::inverse(glm::transpose(glm::mat3(place)));
  const bool mirrored = glm::determinant(glm::mat3(place)) < 0;
  const ModelMesh& mesh = r.model->levels[LevelFor(joined, *r.model, glm::length(glm::vec3(place[0])))];
  const float own = .965f + .07f * Noise(glm::vec3(place[3]));  // no two are quite the same
  for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
    for (size_t k : {size_t(0), size_t(mirrored ? 2 : 1), size_t(mirrored ? 1 : 2)}) {
      const ModelVertex& v = mesh.vertices[mesh.indices[i + k]];
      Corner c;
      c.at = place * glm::vec4(glm::vec3(v.at[0], v.at[1], v.at[2]) * r.model->unit, 1);
      c.normal = glm::normalize(turn * glm::vec3(v.normal[0], v.normal[1], v.normal[2]));
      c.glows = v.team & 2;
      c.clear = v.team & 4;
      const glm::vec3 colour = glm::vec3(v.colour[0], v.colour[1], v.colour[2]) / 255.f;
      c.colour = (v.team & 1 ? glm::vec3(r.team) : colour) * glm::vec3(r.colour) * own;
      c.gloss = float(v.colour[3]) / 255;
      out.push_back(c);
    }
}

// ---- light

struct Lighting {
  glm::vec3 sun{0, 1, 0}, sunColour{0}, sky{0}, soil{0};
  std::vector<glm::vec3> ways;  // evenly in all directions
  std::vector<std::pair<glm::vec3, const StillLamp*>> lamps;
  std::unique_ptr<RayTree> tree;
  std::vector<glm::vec3> thrownBack;  // by each triangle

  Lighting(const std::vector<Corner>& solids, int count) {
    static const Air clearDay;
    const PassLight air = (Air::All().empty() ? clearDay : *Air::All()[0]).Light();
    sky = air.sky;
    soil = air.soil;
    for (const Light* l : Light::All())
      if (l->kind == Light::Kind::Sun)
        sun = -l->object().Forward(), sunColour = glm::vec3(l->colour) * (1.9f * l->intensity);
    for (const StillLamp* l : StillLamp::All()) lamps.emplace_back(l->object().Position(), l);
    for (int i = 0; i < count; ++i) {
      const float y = 1 - (float(i) + .5f) * 2 / float(count), r = std::sqrt(1 - y * y), a = float(i) * 2.399963f;
      ways.emplace_back(std::cos(a) * r, y, std::sin(a) * r);
    }
    std::vector<RayTree::Triangle> triangles;
    std::vector<glm::vec3> colours;
    for (size_t i = 0; i + 2 < solids.size(); i += 3) {
      triangles.push_back(
          {solids[i].at, solids[i + 1].at - solids[i].at, solids[i + 2].at - solids[i].at, uint32_t(i / 3)});
      colours.push_back(solids[i].colour * solids[i].colour);
    }
    const std::vector<RayTree::Triangle> all = triangles;
    tree = std::make_unique<RayTree>(std::move(triangles));
    // First what the sun and lamps light up, then what that lights up in turn.
    thrownBack.assign(all.size(), glm::vec3(0));
    for (int bounce = 0; bounce < 2; ++bounce) {
      std::vector<glm::vec3> next(all.size());
      InParallel(all.size(), [&](size_t i) {
        const glm::vec3 normal = glm::normalize(glm::cross(all[i].ab, all[i].ac)),
                        at = all[i].a + (all[i].ab + all[i].ac) / 3.f + normal * .03f;
        glm::vec3 light = bounce ? Around(at, normal, 4) : sky * .3f;
        if (const float l = glm::dot(normal, sun); l > 0 && !tree->Any(at, sun, 200)) light += sunColour * l;
        next[i] = colours[i] * (light + Lamps(at, normal));
      });
      thrownBack = std::move(next);
    }
  }

  glm::vec3 Around(glm::vec3 at, glm::vec3 normal, size_t step) const {
    glm::vec3 sum(0);
    float weight = 0;
    for (size_t i = 0; i < ways.size(); i += step) {
      const float w = glm::dot(ways[i], normal);
      if (w < .03f) continue;
      weight += w;
      const RayTree::Hit hit = tree->First(at, ways[i], 60);
      if (!hit.triangle) sum += w * glm::mix(soil, sky, ways[i].y * .5f + .5f);
      else if (!hit.inside) sum += w * thrownBack[hit.triangle->tag];
    }
    return weight > 0 ? sum / weight : sky;
  }
  glm::vec3 Lamps(glm::vec3 at, glm::vec3 normal) const {
    glm::vec3 sum(0);
    for (auto& [place, lamp] : lamps) {
      const glm::vec3 way = place - at;
      const float far = glm::length(way), near = 1 - far * far / (lamp->range * lamp->range),
                  l = glm::dot(way, normal) / far;
      if (near > 0 && l > 0 && !tree->Any(at, way / far, far - .05f))
        sum += glm::vec3(lamp->colour) * (lamp->intensity * near * near * l);
    }
    return sum;
  }
  glm::vec3 At(glm::vec3 at, glm::vec3 normal) const {  // the root of it, as it is kept
    const glm::vec3 from = at + normal * .03f;
    return glm::min(glm::sqrt((Around(from, normal, 1) + Lamps(from, normal)) / brightest), glm::vec3(1));
  }
};

// Light of places that were asked for before, in this run or in the one that wrote the file: the same map asks for the
// same places in the same order, so the file is nothing but their colours.
class Known {
 public:
  using Light = std::array<uint8_t, 3>;
  Known(std::function<const Lighting&()> l, std::string k) : lighting(std::move(l)), kept(std::move(k)) {
    known.reserve(kept.size() / 3);
  }
  const std::string& Kept() const { return kept; }
  bool IsNew() const { return isNew; }
  void Ask(glm::vec3 at, glm::vec3 normal) {
    if (known.emplace(KeyOf(at, normal), glm::vec3(0)).second) asked.emplace_back(at, normal);
  }
  void Answer() {
    const size_t first = answered;
    answered += asked.size();
    if (kept.size() < answered * 3) {
      isNew = true;
      kept.resize(answered * 3);
      const Lighting& l = lighting();
      InParallel(asked.size(), [&](size_t i) {
        const glm::vec3 light = glm::round(l.At(asked[i].first, asked[i].second) * 255.f);
        for (int k = 0; k < 3; ++k) kept[(first + i) * 3 + size_t(k)] = char(uint8_t(light[k]));
      });
    }
    for (size_t i = 0; i < asked.size(); ++i) {
      const char* c = &kept[(first + i) * 3];
      known[KeyOf(asked[i].first, asked[i].second)] = glm::vec3(uint8_t(c[0]), uint8_t(c[1]), uint8_t(c[2])) / 255.f;
    }
    asked.clear();
  }
  glm::vec3 Of(glm::vec3 at, glm::vec3 normal) const { return known.at(KeyOf(at, normal)); }
  size_t Count() const { return known.size(); }

 private:
  static uint64_t KeyOf(glm::vec3 at, glm::vec3 normal) {
    const glm::ivec3 p = glm::round(at * 100.f) + 30000.f, n = glm::round(normal * 7.f) + 7.f;
    return uint64_t(p.x) << 46 | uint64_t(p.y) << 29 | uint64_t(p.z) << 12 | uint64_t(n.x << 8 | n.y << 4 | n.z);
  }
  std::function<const Lighting&()> lighting;  // made when it is needed
  std::string kept;
  size_t answered = 0;
  bool isNew = false;
  struct Hash {
    size_t operator()(uint64_t k) const { return size_t((k ^ k >> 29) * 0x9e3779b97f4a7c15ull >> 9); }
  };
  std::unordered_map<uint64_t, glm::vec3, Hash> known;
  std::vector<std::pair<glm::vec3, glm::vec3>> asked;
};

glm::vec3 Behind(const Corner& c) { return c.at - c.normal * .12f; }

// Neighbouring cells may show different levels of detail, so each has to cover its own ground and no more.
void CutAtCells(std::vector<Corner>& triangles) {
  std::vector<Corner> out;
  out.reserve(triangles.size());
  while (!triangles.empty()) {
    Corner t[3];
    for (int i = 2; i >= 0; --i) t[i] = triangles.back(), triangles.pop_back();
    bool whole = true;
    for (int axis : {0, 2}) {
      const float least = std::min({t[0].at[axis], t[1].at[axis], t[2].at[axis]}),
                  most = std::max({t[0].at[axis], t[1].at[axis], t[2].at[axis]});
      const float border = std::floor((least + .02f) / cellSide + 1) * cellSide;
      if (most - border < .02f || most - least < .8f) continue;
      // One corner lies alone on its side of the border.
      auto beyond = [&](int i) { return t[i].at[axis] > border; };
      const int alone = beyond(0) == beyond(1) ? 2 : beyond(0) == beyond(2) ? 1 : 0;
      const Corner &a = t[alone], &b = t[(alone + 1) % 3], &c = t[(alone + 2) % 3];
      auto at = [&](const Corner& to) {
        const float part = (border - a.at[axis]) / (to.at[axis] - a.at[axis]);
        Corner m = a;
        m.at = glm::mix(a.at, to.at, part);
        m.at[axis] = border;
        m.normal = a.normal == to.normal ? a.normal : glm::normalize(glm::mix(a.normal, to.normal, part));
        return m;
      };
      const Corner ab = at(b), ac = at(c);
      triangles.insert(triangles.end(), {a, ab, ac, ab, b, c, ab, c, ac});
      whole = false;
      break;
    }
    if (whole) out.insert(out.end(), t, t + 3);
  }
  triangles = std::move(out);
}

// Cuts flat faces where the light between their corners is not what the corners say. Neighbours cut their common edge
// alike.
void Refine(std::vector<Corner>& triangles, Known& known, float largest, float least, float tolerance) {
  for (int round = 0; round < 5; ++round) {
    const bool coarse = round < 3;  // first to the largest edge allowed
    auto isFlat = [&](size_t i) {   // and no narrow strip
      const glm::vec3 a = triangles[i].at, b = triangles[i + 1].at, c = triangles[i + 2].at;
      const float longest = std::max({glm::distance(a, b), glm::distance(b, c), glm::distance(c, a)});
      return triangles[i].normal == triangles[i + 1].normal && triangles[i].normal == triangles[i + 2].normal &&
             glm::length(glm::cross(b - a, c - a)) > .22f * longest;
    };
    auto middle = [&](size_t a, size_t b) { return (triangles[a].at + triangles[b].at) * .5f; };
    auto length = [&](size_t a, size_t b) { return glm::distance(triangles[a].at, triangles[b].at); };
    if (!coarse) {
      for (size_t i = 0; i < triangles.size(); i += 3)
        for (size_t k = 0; k < 3; ++k) {
          known.Ask(triangles[i + k].at, triangles[i + k].normal);
          const size_t a = i + k, b = i + (k + 1) % 3;
          if (isFlat(i) && length(a, b) > least) known.Ask(middle(a, b), triangles[i].normal);
        }
      known.Answer();
    }
    auto cuts = [&](size_t a, size_t b) {
      if (coarse) return length(a, b) > largest;
      if (length(a, b) <= least) return false;
      const glm::vec3 n = triangles[a].normal;
      const glm::vec3 d =
          known.Of(middle(a, b), n) - (known.Of(triangles[a].at, n) + known.Of(triangles[b].at, n)) * .5f;
      return std::abs(d.x + d.y + d.z) > tolerance * 3;
    };
    std::vector<Corner> out;
    out.reserve(triangles.size() * 2);
    for (size_t i = 0; i < triangles.size(); i += 3) {
      const Corner c[3] = {triangles[i], triangles[i + 1], triangles[i + 2]};
      bool cut[3] = {};
      if (isFlat(i))
        for (size_t k = 0; k < 3; ++k) cut[k] = cuts(i + k, i + (k + 1) % 3);
      auto half = [&](int k) {
        Corner m = c[k];
        m.at = (c[k].at + c[(k + 1) % 3].at) * .5f;
        return m;
      };
      auto put = [&](const Corner& x, const Corner& y, const Corner& z) { out.insert(out.end(), {x, y, z}); };
      const int count = cut[0] + cut[1] + cut[2];
      if (count == 3) {
        const Corner ab = half(0), bc = half(1), ca = half(2);
        put(c[0], ab, ca), put(ab, c[1], bc), put(ca, bc, c[2]), put(ab, bc, ca);
      } else if (count == 2) {
        const int k = !cut[0] ? 1 : !cut[1] ? 2 : 0;  // the edges k and k + 1 are cut
        const Corner p = c[k], q = c[(k + 1) % 3], r = c[(k + 2) % 3], pq = half(k), qr = half((k + 1) % 3);
        put(pq, q, qr), put(p, pq, qr), put(p, qr, r);
      } else if (count == 1) {
        const int k = cut[0] ? 0 : cut[1] ? 1 : 2;
        const Corner m = half(k);
        put(c[k], m, c[(k + 2) % 3]), put(m, c[(k + 1) % 3], c[(k + 2) % 3]);
      } else {
        put(c[0], c[1], c[2]);
      }
    }
    triangles = std::move(out);
  }
  for (const Corner& c : triangles) {
    known.Ask(c.at, c.normal);
    if (c.clear) known.Ask(Behind(c), -c.normal);
  }
  known.Answer();
}

// ---- the model

glm::vec3 LightOf(const Corner& c, const Known& known) {
  const glm::vec3 light = known.Of(c.at, c.normal);
  return c.clear ? glm::max(light, known.Of(Behind(c), -c.normal)) : light;
}
ModelVertex Pack(const Corner& c, float unit, const Known* known) {
  ModelVertex v{};
  const glm::vec3 at = glm::round(c.at / unit), normal = glm::round(c.normal * 127.f);
  const float patch = c.normal.y > .9f ? .93f + .14f * Clouded(glm::vec2(c.at.x, c.at.z) * .31f) : 1;
  const glm::vec4 colour = glm::round(glm::clamp(glm::vec4(c.colour * patch, c.gloss), 0.f, 1.f) * 255.f);
  const glm::vec3 light = c.glows ? glm::vec3(.8f) : known ? LightOf(c, *known) : glm::vec3(0);
  for (int i = 0; i < 3; ++i) v.at[i] = int16_t(at[i]), v.normal[i] = int8_t(normal[i]);
  for (int i = 0; i < 4; ++i) v.colour[i] = uint8_t(colour[i]);
  if (!known) return v;
  v.bone = uint8_t(std::lround(light.r * 255));
  v.team = uint8_t(std::lround(light.g * 255));
  v.normal[3] = int8_t(std::lround(light.b * 127));
  return v;
}

// Half of a map looks away from the player. Most faces look along an axis: those that do lie together in each cell, and
// neighbours are often seen together.
constexpr glm::vec3 facings[] = {{0, -1, 0}, {1, 0, 0}, {0, 0, 1}, {-1, 0, 0}, {0, 0, -1}, {0, 1, 0}, {0, 0, 0}};
int FacingOf(const Corner* c) {
  const glm::vec3 normal = glm::normalize(glm::cross(c[1].at - c[0].at, c[2].at - c[0].at));
  int i = 0;
  while (i < 6 && !(glm::dot(normal, facings[i]) > .9999f)) ++i;
  return i;
}

ModelMesh Join(const std::vector<Corner>& triangles, float unit, const Known* known) {
  ModelMesh mesh;
  std::map<std::array<int, 3>, std::vector<size_t>> cells;  // and which way their faces look
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const glm::ivec3 c = glm::floor((triangles[i].at + triangles[i + 1].at + triangles[i + 2].at) / (3 * cellSide));
    cells[{c.x, c.z, FacingOf(&triangles[i])}].push_back(i);
  }
  struct Hash {
    size_t operator()(const std::array<uint64_t, 2>& v) const {
      return size_t((v[0] * 0x9e3779b97f4a7c15ull ^ v[1]) * 0xff51afd7ed558ccdull >> 7);
    }
  };
  std::unordered_map<std::array<uint64_t, 2>, uint32_t, Hash> corners;
  corners.reserve(triangles.size());
  for (auto& [cell, inCell] : cells) {
    ModelMesh::Chunk chunk{.first = uint32_t(mesh.indices.size()), .count = uint32_t(inCell.size() * 3)};
    chunk.cell = (glm::vec3(cell[0], 0, cell[1]) + .5f) * cellSide;
    chunk.normal = facings[cell[2]];
    glm::vec3 least(1e9f), most(-1e9f);
    for (size_t triangle : inCell)
      for (size_t i = triangle; i < triangle + 3; ++i) {
        least = glm::min(least, triangles[i].at);
        most = glm::max(most, triangles[i].at);
        const ModelVertex v = Pack(triangles[i], unit, known);
        const auto [place, isNew] =
            corners.emplace(std::bit_cast<std::array<uint64_t, 2>>(v), uint32_t(mesh.vertices.size()));
        if (isNew) mesh.vertices.push_back(v);
        mesh.indices.push_back(place->second);
      }
    chunk.centre = (least + most) * .5f;
    chunk.radius = glm::length(most - least) * .5f;
    chunk.plane = glm::dot(chunk.normal, chunk.normal.x + chunk.normal.y + chunk.normal.z > 0 ? least : most);
    mesh.chunks.push_back(chunk);
  }
  return mesh;
}

// The light that falls on a large face is not the same everywhere.
std::vector<Corner> CutEvenly(std::vector<Corner> t) {
  for (int round = 0; round < 5; ++round) {
    std::vector<Corner> out;
    for (size_t i = 0; i < t.size(); i += 3) {
      size_t k = 0;
      float longest = 0;
      for (size_t e = 0; e < 3; ++e)
        if (const float l = glm::distance(t[i + e].at, t[i + (e + 1) % 3].at); l > longest) longest = l, k = e;
      const Corner a = t[i + k], b = t[i + (k + 1) % 3], c = t[i + (k + 2) % 3];
      Corner m = a;
      m.at = (a.at + b.at) * .5f;
      if (longest < 2.5f) out.insert(out.end(), {a, b, c});
      else out.insert(out.end(), {a, m, c, m, b, c});
    }
    t = std::move(out);
  }
  return t;
}

// Differs when the map or its lights do.
std::string PrintOf(const std::array<std::vector<Corner>, Model::LevelCount>& levels) {
  uint64_t print = 1469598103934665603ull + 3;  // add one when the light is worked out differently
  auto add = [&](const auto& v) {
    for (size_t i = 0; i < sizeof v; ++i) print = (print ^ reinterpret_cast<const uint8_t*>(&v)[i]) * 1099511628211ull;
  };
  for (auto& level : levels)
    for (const Corner& c : level)
      add(glm::ivec3(glm::round(c.at * 200.f))), add(glm::ivec3(glm::round(c.colour * 100.f)));
  for (const Air* a : Air::All()) add(a->Light().sky), add(a->Light().soil);
  for (const Light* l : Light::All())
    if (l->kind == Light::Kind::Sun) add(l->object().Forward()), add(l->colour), add(l->intensity);
  for (const StillLamp* l : StillLamp::All())
    add(l->object().Position()), add(l->colour), add(l->intensity), add(l->range);
  return std::string(reinterpret_cast<const char*>(&print), sizeof print);
}

// Nobody stands out there: undersides of the ground, backs of the walls round the map. Of roofs one may always look
// down on some.
bool LooksOutside(glm::vec3 at, glm::vec3 normal, const Lighting& lighting) {
  if (normal.y > .1f) return false;
  const auto& ways = lighting.ways;
  for (size_t i = 0; i < ways.size(); i += 3)
    if (glm::dot(ways[i], normal) > .03f && lighting.tree->Any(at + normal * .06f, ways[i], 200)) return false;
  return true;
}

// Faces that lie inside others or look outside are never seen. A mark for each triangle.
std::string FindBuried(const std::vector<Corner>& t, const Lighting& lighting) {
  std::string buried(t.size() / 3, 0);
  InParallel(buried.size(), [&](size_t i) {
    const Corner* c = &t[i * 3];
    const glm::vec3 middle = (c[0].at + c[1].at + c[2].at) / 3.f,
                    normal = glm::normalize(glm::cross(c[1].at - c[0].at, c[2].at - c[0].at));
    if (normal.x != normal.x) return void(buried[i] = 1);
    auto isUnseen = [&](glm::vec3 p) {
      return lighting.tree->IsInside(p + normal * .06f, normal) || LooksOutside(p, normal, lighting);
    };
    buried[i] = isUnseen(middle) &&
                std::all_of(c, c + 3, [&](const Corner& k) { return isUnseen(glm::mix(k.at, middle, .06f)); });
  });
  return buried;
}
void RemoveBuried(std::vector<Corner>& t, std::string_view buried) {
  size_t kept = 0;
  for (size_t i = 0; i < t.size(); ++i)
    if (!buried[i / 3]) t[kept++] = t[i];
  t.resize(kept);
}

// What moves asks here: how much darker than in the open each place is.
struct Shades {
  glm::vec3 least{0};
  glm::ivec3 size{0};
  std::vector<float> lost;

  float At(glm::ivec3 c) const {
    c = glm::clamp(c, glm::ivec3(0), size - 1);
    return lost[size_t((c.y * size.z + c.z) * size.x + c.x)];
  }
  void Find(glm::vec3 from, glm::vec3 to, Known& known) {
    least = {from.x, .2f, from.z};
    size = glm::ivec3(glm::ceil((to - least) / shadeSide));
    size.y = std::min(size.y, 4);
    lost.assign(size_t(size.x * size.y * size.z), 0);
    auto each = [&](auto f) {
      for (int i = 0; i < int(lost.size()); ++i)
        for (float up : {1.f, -1.f})
          f(size_t(i), least + (glm::vec3(i % size.x, i / size.x / size.z, i / size.x % size.z) + .5f) * shadeSide,
            glm::vec3(0, up, 0));
    };
    each([&](size_t, glm::vec3 at, glm::vec3 normal) { known.Ask(at, normal); });
    known.Answer();
    each([&](size_t i, glm::vec3 at, glm::vec3 normal) {
      const glm::vec3 light = known.Of(at, normal);
      lost[i] += glm::dot(light * light, glm::vec3(brightest / 2));
    });
    const float open = *std::max_element(lost.begin(), lost.end()) * .6f;
    for (float& l : lost) l = std::clamp(1 - l / open, 0.f, .25f);
  }
} shades;
}  // namespace

void StillMap::Destroyed() { shades = {}; }

float StillMap::ShadeAt(glm::vec3 place) {
  if (shades.lost.empty()) return 0;
  const glm::vec3 p = (place - shades.least) / shadeSide - .5f, f = p - glm::floor(p);
  const glm::ivec3 c = glm::floor(p);
  auto row = [&](int y, int z) {
    return glm::mix(shades.At(c + glm::ivec3(0, y, z)), shades.At(c + glm::ivec3(1, y, z)), f.x);
  };
  return glm::mix(glm::mix(row(0, 0), row(0, 1), f.z), glm::mix(row(1, 0), row(1, 1), f.z), f.y);
}

void StillMap::Started() {
  const auto begun = std::chrono::steady_clock::now();
  std::vector<ModelRenderer*> parts;
  object().Each<ModelRenderer>([&](ModelRenderer& r) {
    if (r.IsLive() && r.still && r.model && r.model->bones.size() == 1 && !r.material && r.colour.a == 1)
      parts.push_back(&r);
  });
  if (parts.empty()) return;
  std::array<std::vector<Corner>, Model::LevelCount> levels;
  for (int level = 0; level < Model::LevelCount; ++level)
    for (const ModelRenderer* r : parts) AddPart(*r, Model::Level(level), levels[size_t(level)]);

  auto model = std::make_shared<Model>();
  model->bones.push_back({"", -1, glm::mat4(1)});
  model->worn.push_back(0);
  glm::vec3 least(1e9f), most(-1e9f);
  for (auto& level : levels)  // a simpler solid may reach a little further
    for (const Corner& c : level) least = glm::min(least, c.at), most = glm::max(most, c.at);
  model->centre = (least + most) * .5f;
  model->radius = glm::length(most - least) * .5f;
  model->detailRadius = 4.5f;
  const glm::vec3 reach = glm::max(glm::abs(least), glm::abs(most)) + .1f;
  model->unit = std::max({reach.x, reach.y, reach.z}) / 32767;
  model->isLit = light;

  std::unique_ptr<Lighting> lighting;
  std::unique_ptr<Known> known;
  if (light) {
    auto work = [&]() -> const Lighting& {
      if (!lighting) lighting = std::make_unique<Lighting>(CutEvenly(levels[Model::Shadow]), 224);
      return *lighting;
    };
    const std::string print = PrintOf(levels);
    std::string file;
    if (!kept.empty())
      if (const auto found = Content::Read(kept, {".light"}); found && found->bytes.starts_with(print))
        file = found->bytes.substr(print.size());
    size_t faces = 0;
    for (int level = 0; level < Model::Shadow; ++level) faces += levels[size_t(level)].size() / 3;
    std::string buried = file.substr(0, faces);
    if (buried.size() < faces) {
      buried.clear();
      for (int level = 0; level < Model::Shadow; ++level) buried += FindBuried(levels[size_t(level)], work());
    }
    for (size_t level = 0, from = 0; level < Model::Shadow; ++level) {
      const size_t count = levels[level].size() / 3;
      RemoveBuried(levels[level], std::string_view(buried).substr(from, count));
      from += count;
    }
    for (size_t level = 0; level < Model::Shadow; ++level) CutAtCells(levels[level]);
    known = std::make_unique<Known>(work, file.size() > faces ? file.substr(faces) : "");
    Refine(levels[Model::Near], *known, 2.1f, .8f, .028f);
    Refine(levels[Model::Middle], *known, 4.1f, 1.5f, .05f);
    Refine(levels[Model::Far], *known, 8.1f, 3, .08f);
    shades.Find(least, most, *known);
    if (known->IsNew() && !kept.empty()) {
      const std::filesystem::path to(Content::Folder() + "/" + kept + ".light");
      std::error_code cannot;  // then it is worked out again next time
      std::filesystem::create_directories(to.parent_path(), cannot);
      std::ofstream(to, std::ios::binary) << print << buried << known->Kept();
    }
  } else {
    for (size_t level = 0; level < Model::Shadow; ++level) CutAtCells(levels[level]);
  }
  for (size_t level = 0; level < Model::LevelCount; ++level)
    model->levels[level] = Join(levels[level], model->unit, level == Model::Shadow ? nullptr : known.get());

  for (ModelRenderer* r : parts) r->Enable(false);
  Object* joined = World::Make("Still", &object());
  joined->SetPosition(glm::vec3(0));  // its corners are where they are, wherever the map lies
  joined->SetAngles(glm::vec3(0));
  auto* shown = joined->Add<ModelRenderer>();
  shown->still = true;
  shown->SetModel(model);
  const double took = std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count();
  Log::Detail(fmt::format("{} parts made one map of {} triangles in {:.1f} s", parts.size(),
                          model->levels[0].indices.size() / 3, took));
}
}  // namespace engine
