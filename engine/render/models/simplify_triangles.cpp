#include "simplify_triangles.h"

#include <algorithm>

#include "numbering.h"

namespace engine {
namespace {
using Vertex = MapTriangles::Vertex;
constexpr float planeTolerance = .002f;  // metres

struct Place {  // a position that corners share
  glm::vec3 position;
  std::vector<uint32_t> faces;
};
struct Sample {  // the light at a removed corner
  glm::vec3 position, light;
};
struct Face {
  Vertex corners[3];
  uint32_t places[3], looks[3];
  glm::vec3 normal;
  std::vector<Sample> samples;

  int Find(uint32_t place) const {
    for (int i = 0; i < 3; ++i)
      if (places[i] == place) return i;
    return -1;
  }
};

// Its length is twice the area.
glm::vec3 Normal(glm::vec3 a, glm::vec3 b, glm::vec3 c) { return glm::cross(b - a, c - a); }

class Simplifier {
 public:
  Simplifier(const MapTriangles& faces, float t, float l) : tolerance(t), longest(l) {
    Numbering<uint64_t> known;
    Numbering<std::array<uint64_t, 2>> looks;
    for (size_t i = 0; i < faces.vertices.size(); i += 3) {
      const Vertex* c = &faces.vertices[i];
      Face f{.corners = {c[0], c[1], c[2]}, .normal = Normal(c[0].position, c[1].position, c[2].position)};
      if (glm::length(f.normal) < 1e-9f) continue;
      f.normal = glm::normalize(f.normal);
      for (int k = 0; k < 3; ++k) {
        const glm::ivec3 at = glm::floor(c[k].position * 500.f + .3f);
        f.places[k] =
            known.Of(uint64_t(at.x + 1'000'000) << 42 | uint64_t(at.y + 1'000'000) << 21 | uint64_t(at.z + 1'000'000));
        f.looks[k] = looks.Of(LookOf(faces, c[k]));
        if (f.places[k] == places.size()) places.push_back({c[k].position, {}});
      }
      if (f.places[0] == f.places[1] || f.places[1] == f.places[2] || f.places[2] == f.places[0]) continue;
      for (uint32_t place : f.places) places[place].faces.push_back(uint32_t(all.size()));
      all.push_back(std::move(f));
    }
  }
  void Run() {
    for (float part : {.1f, .4f, .7f, 1.f, 1.f})
      for (uint32_t i = 0; i < places.size(); ++i) RemovePlace(i, part);
  }
  void Put(std::vector<Vertex>& out) const {
    for (const Face& f : all)
      if (f.places[0] != f.places[1]) out.insert(out.end(), f.corners, f.corners + 3);
  }

 private:
  // Faces can only be merged if all of this is the same.
  static std::array<uint64_t, 2> LookOf(const MapTriangles& faces, const Vertex& c) {
    const MapTriangles::Surface& s = faces.SurfaceOf(c);
    const glm::uvec3 normal(c.normal * 127.f + 128.5f), colour(glm::clamp(s.colour, 0.f, 1.f) * 255.f + .5f);
    return {uint64_t(normal.x) << 48 | uint64_t(normal.y) << 40 | uint64_t(normal.z) << 32 | colour.x << 16 |
                colour.y << 8 | colour.z,
            uint64_t(c.cell.x + 1000) << 32 | uint64_t(c.cell.y + 1000) << 16 | uint64_t(s.gloss * 255) << 2 |
                s.glows << 1 | s.translucent};
  }
  static glm::vec3 LightOf(const Vertex& c) {
    return glm::vec3(c.light >> 16 & 255, c.light >> 8 & 255, c.light & 255) / 255.f * GroundBrightness(c);
  }
  static bool IsSeen(const Vertex& c) { return !(c.light >> 24); }

  struct Moved {
    uint32_t face;
    int corner;  // the one that moves
    const Vertex* to;
    float shape;  // small for thin faces
  };
  // Works out how the faces around a place change when it moves to another one. Returns false if they would cover a
  // different area.
  bool Move(uint32_t from, uint32_t to) {
    moved.clear();
    ends.clear();
    for (uint32_t i : places[from].faces) {
      const Face& f = all[i];
      const int at = f.Find(from), end = f.Find(to);
      if (end < 0 || f.looks[at] != f.looks[end]) continue;
      const auto known = std::find_if(ends.begin(), ends.end(), [&](const End& e) { return e.look == f.looks[at]; });
      if (known == ends.end()) ends.push_back({f.looks[at], &f.corners[end]});
      else ++known->gone;
    }
    if (ends.empty()) return false;
    shape = 1;
    const glm::vec3 target = places[to].position;
    for (uint32_t i : places[from].faces) {
      const Face& f = all[i];
      const int at = f.Find(from);
      const auto end = std::find_if(ends.begin(), ends.end(), [&](const End& e) { return e.look == f.looks[at]; });
      if (end == ends.end()) return false;
      const glm::vec3 b = f.corners[(at + 1) % 3].position, c = f.corners[(at + 2) % 3].position;
      end->rimPlaces ^= f.places[(at + 1) % 3] ^ f.places[(at + 2) % 3];
      end->lost += glm::dot(Normal(f.corners[at].position, b, c), f.normal);
      if (f.Find(to) >= 0) continue;
      if (std::abs(glm::dot(f.normal, target - b)) > planeTolerance) return false;
      const float area = glm::dot(Normal(target, b, c), f.normal), ab = glm::distance(target, b),
                  ac = glm::distance(target, c), side = std::max({ab, ac, glm::distance(b, c)});
      const float max = f.normal.y > .7f ? longest * .7f : longest;  // shots light up the ground
      if (area < side * planeTolerance * 2 || std::max(ab, ac) > max) return false;
      const float thin = area / (side * side);
      shape = std::min(shape, thin);
      end->lost -= area;
      moved.push_back({i, at, end->to, thin});
    }
    return !moved.empty() && std::all_of(ends.begin(), ends.end(), [](const End& e) {
      return std::abs(e.lost) < 2e-4f && (!e.rimPlaces || e.gone == 1);
    });
  }
  // Finds the moved face that contains a sample, and the light that it has there.
  const Moved* Under(const Sample& s, uint32_t look, glm::vec3& light) const {
    const Moved* found = nullptr;
    float best = -1e9f;
    for (const Moved& m : moved) {
      const Face& f = all[m.face];
      if (f.looks[m.corner] != look) continue;
      const Vertex &b = f.corners[(m.corner + 1) % 3], &c = f.corners[(m.corner + 2) % 3];
      const glm::vec3 a = m.to->position;
      const float whole = glm::dot(Normal(a, b.position, c.position), f.normal),
                  u = glm::dot(Normal(s.position, b.position, c.position), f.normal) / whole,
                  v = glm::dot(Normal(a, s.position, c.position), f.normal) / whole, w = 1 - u - v;
      if (const float min = std::min({u, v, w}); min > best) {
        best = min;
        found = &m;
        light = LightOf(*m.to) * u + LightOf(b) * v + LightOf(c) * w;
      }
    }
    return found;
  }
  template <class F>
  void EachSample(uint32_t from, F f) const {
    for (const End& e : ends) {
      bool isNew = true;
      for (uint32_t i : places[from].faces) {
        const Face& face = all[i];
        const int at = face.Find(from);
        if (face.looks[at] != e.look) continue;
        if (std::exchange(isNew, false) && IsSeen(face.corners[at]))
          f(Sample{face.corners[at].position, LightOf(face.corners[at])}, e.look);
        for (const Sample& s : face.samples) f(s, e.look);
      }
    }
  }
  bool IsGround() const { return all[moved[0].face].normal.y > .7f; }  // patches are most visible there
  // A long thin face would stretch the light of its corners into a streak.
  bool IsStreak() const {
    const float thin = IsGround() ? .2f : .06f;
    return std::any_of(moved.begin(), moved.end(), [&](const Moved& m) {
      if (m.shape > thin) return false;
      const Face& f = all[m.face];
      const glm::vec3 a = LightOf(*m.to), b = LightOf(f.corners[(m.corner + 1) % 3]),
                      c = LightOf(f.corners[(m.corner + 2) % 3]),
                      d = glm::max(a, glm::max(b, c)) - glm::min(a, glm::min(b, c));
      return d.x + d.y + d.z > tolerance * 5;
    });
  }
  float Error(uint32_t from, float max) const {
    const float strictness = IsGround() ? 1 : .33f;
    float error = 0;
    EachSample(from, [&](const Sample& s, uint32_t look) {
      glm::vec3 light;
      if (error > max || !Under(s, look, light)) return;
      const glm::vec3 d = glm::abs(light - s.light);
      error = std::max(error, (d.x + d.y + d.z) / 3 * strictness);
    });
    return error;
  }

  // Checks that faces with the same look are neighbours around a place. Otherwise one could grow where another one
  // leaves a hole.
  bool IsSimple(uint32_t place) const {
    const std::vector<uint32_t>& those = places[place].faces;
    auto corner = [&](uint32_t face, int after) { return all[face].places[(all[face].Find(place) + after) % 3]; };
    auto isLike = [&](uint32_t a, uint32_t b) {
      return all[a].looks[all[a].Find(place)] == all[b].looks[all[b].Find(place)];
    };
    auto neighbour = [&](uint32_t face, int way) {
      const auto found = std::find_if(those.begin(), those.end(), [&](uint32_t f) {
        return isLike(f, face) && corner(f, 3 - way) == corner(face, way);
      });
      return found == those.end() ? face : *found;
    };
    return std::all_of(those.begin(), those.end(), [&](uint32_t start) {
      const auto alike = std::count_if(those.begin(), those.end(), [&](uint32_t f) { return isLike(f, start); });
      long reached = 1;
      for (int way : {1, 2}) {
        uint32_t now = start, next = neighbour(now, way);
        for (; next != now && next != start && reached < alike; next = neighbour(now, way)) {
          now = next;
          ++reached;
        }
        if (next == start && now != start) break;  // full circle
      }
      return reached == alike;
    });
  }

  void RemovePlace(uint32_t from, float part) {
    if (places[from].faces.empty() || !IsSimple(from)) return;
    near.clear();
    for (uint32_t i : places[from].faces)
      for (uint32_t p : all[i].places)
        if (p != from && std::find(near.begin(), near.end(), p) == near.end()) near.push_back(p);
    uint32_t best = from;
    float min = 1e9f;
    for (uint32_t to : near) {
      if (!Move(from, to) || IsStreak()) continue;
      const float error = Error(from, tolerance * part) / tolerance;
      if (const float cost = error + 1 - shape; error <= part && cost < min) {
        min = cost;
        best = to;
      }
    }
    if (best == from) return;
    Move(from, best);
    std::vector<std::pair<uint32_t, Sample>> samples;
    EachSample(from, [&](const Sample& s, uint32_t look) {
      glm::vec3 light;
      if (const Moved* m = Under(s, look, light)) samples.emplace_back(m->face, s);
    });
    std::vector<std::pair<Moved, Vertex>> changes;
    for (const Moved& m : moved) changes.emplace_back(m, *m.to);
    for (uint32_t i : places[from].faces) {
      Face& f = all[i];
      f.samples.clear();
      if (f.Find(best) < 0) continue;
      for (uint32_t p : f.places)
        if (p != from) std::erase(places[p].faces, i);
      f.places[0] = f.places[1] = f.places[2] = from;  // removed
    }
    for (auto& [m, corner] : changes) {
      all[m.face].corners[m.corner] = corner;
      all[m.face].places[m.corner] = best;
      places[best].faces.push_back(m.face);
    }
    for (auto& [face, sample] : samples) all[face].samples.push_back(sample);
    places[from].faces.clear();
  }

  struct End {  // the corner that replaces those with this look
    uint32_t look;
    const Vertex* to;
    int gone = 1;    // number of faces
    float lost = 0;  // twice the area that they no longer cover
    // 0 if the faces surround the place, since each neighbour occurs twice. Otherwise the place moves along the rim.
    uint32_t rimPlaces = 0;
  };
  float tolerance, longest;
  std::vector<Place> places;
  std::vector<Face> all;
  std::vector<Moved> moved;
  std::vector<End> ends;
  std::vector<uint32_t> near;
  float shape = 1;  // of the thinnest moved face
};
}  // namespace

void SimplifyTriangles(MapTriangles& faces, float tolerance, float longest) {
  Simplifier simplifier(faces, tolerance, longest);
  simplifier.Run();
  simplifier.Put(faces.BackBuffer());
  faces.SwapBuffers();
}
}  // namespace engine
