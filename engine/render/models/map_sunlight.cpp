#include "map_sunlight.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

namespace engine {
namespace {
constexpr int side = 2048;        // size of the depth map, in pixels
constexpr int minPixels = 12;     // smaller faces can't be judged
constexpr float minCosine = .5f;  // at a flatter angle, the sun hardly sees narrow things on a face
constexpr size_t parts = 8;       // calculated in parallel
constexpr float lift = .045f;     // metres above a face at which its shadow is looked up, as in the shader

// A depth map of the map as seen from the sun.
class SunPicture {
 public:
  SunPicture(const Model& m, glm::vec3 towardsSun, std::span<const MapPart> others)
      : map(m), sun(towardsSun), nearest(std::make_unique_for_overwrite<float[]>(size_t(side * side))) {
    const glm::vec3 up = std::abs(sun.y) > .99f ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0);
    const glm::mat4 turn = glm::lookAtLH(glm::vec3(0), -sun, up);
    const glm::vec3 middle = turn * glm::vec4(map.centre, 1);
    const float points = float(side) / (2 * map.radius);
    fromSun = glm::scale(glm::mat4(1), {points, points, 1}) *
              glm::translate(glm::mat4(1), {map.radius - middle.x, map.radius - middle.y, 0}) * turn;
    InParallel(parts, [&](size_t part) {
      const Rows rows{side * int(part) / int(parts), side * int(part + 1) / int(parts)};
      std::fill(&nearest[size_t(rows.from * side)], &nearest[size_t(rows.end * side)], 1e9f);
      Paint(map, glm::mat4(1), rows);
      for (const MapPart& other : others) Paint(*other.model, other.transform, rows);
    });
  }

  Sunlight On(const ModelMesh& mesh, size_t first) const {
    bool isTurnedAway = true;
    for (size_t i = first; i < first + 3; ++i) {
      const int8_t(&n)[4] = mesh.VertexAt(i).normal;
      isTurnedAway &= glm::dot(glm::vec3(n[0], n[1], n[2]), sun) <= 0;
    }
    if (isTurnedAway) return Sunlight::None;
    const Face f = FaceOf(mesh, first, glm::scale(glm::mat4(1), glm::vec3(map.unit)), lift);
    if (f.towardsSun <= 0) return Sunlight::Some;
    // Solids that cast shadows are simpler than the visible ones, and steep ones are moved back a little when they are
    // drawn. So things that are very close to a face may cast a shadow on it or not.
    const float tolerance = .02f + 1.5f * std::max(std::abs(f.farther.x), std::abs(f.farther.y));
    int inSun = 0, inShade = 0;
    bool isSure = true;
    EachPoint(f, {0, side}, [&](size_t point, float depth) {
      const float known = nearest[point];
      ++(known < depth ? inShade : inSun);
      isSure = !inShade || (!inSun && known < depth - tolerance);
      return isSure;
    });
    if (!isSure || inSun + inShade < minPixels || !IsRimAlike(f, !inSun, tolerance)) return Sunlight::Some;
    if (!inSun) return Sunlight::None;
    return f.towardsSun > minCosine ? Sunlight::Full : Sunlight::Some;
  }

  std::shared_ptr<MapShade> Shade() const {
    constexpr int each = side / MapShade::side;
    auto out = std::make_shared<MapShade>();
    out->fromSun = glm::scale(glm::mat4(1), {1.f / each, 1.f / each, 1}) * fromSun;
    out->farthest.assign(size_t(MapShade::side * MapShade::side), -1e9f);
    for (int y = 0; y < side; ++y)
      for (int x = 0; x < side; ++x) {
        float& known = out->farthest[size_t(y / each * MapShade::side + x / each)];
        known = std::max(known, nearest[size_t(y * side + x)]);
      }
    return out;
  }

 private:
  struct Face {
    glm::vec3 corners[3];  // in pixels, and metres from the sun
    float towardsSun;      // cosine; 1 = directly
    glm::vec2 farther{0};  // change of depth per pixel
    float area = 0;        // doubled; negative if the corners are in reverse order
  };
  struct Rows {
    int from, end;
  };
  void Paint(const Model& model, const glm::mat4& place, Rows rows) {
    const ModelMesh& solids = model.levels[Model::Shadow];
    const bool mirrored = glm::determinant(glm::mat3(place)) < 0;
    std::vector<glm::mat4> bones;
    for (int used : model.usedBones)
      bones.push_back(glm::scale(place * model.bones[size_t(used)].rest, glm::vec3(model.unit)));
    for (size_t i = 0; i < solids.indices.size(); i += 3) {
      const Face f = FaceOf(solids, i, bones[solids.VertexAt(i).bone], 0);
      if ((f.towardsSun > 0) == mirrored) continue;
      EachPoint(f, rows, [this](size_t point, float depth) {
        nearest[point] = std::min(nearest[point], depth);
        return true;
      });
    }
  }
  Face FaceOf(const ModelMesh& mesh, size_t first, const glm::mat4& transform, float above) const {
    glm::vec3 p[3];
    for (size_t k = 0; k < 3; ++k) {
      const int16_t(&at)[3] = mesh.VertexAt(first + k).at;
      p[k] = transform * glm::vec4(at[0], at[1], at[2], 1);
    }
    const glm::vec3 normal = glm::cross(p[1] - p[0], p[2] - p[0]);
    const float length = std::max(glm::length(normal), 1e-9f);
    Face f{.corners = {}, .towardsSun = glm::dot(normal, sun) / length};
    for (int k = 0; k < 3; ++k) f.corners[k] = fromSun * glm::vec4(p[k] + normal * (above / length), 1);
    const glm::vec3 ab = f.corners[1] - f.corners[0], ac = f.corners[2] - f.corners[0];
    f.area = ab.x * ac.y - ab.y * ac.x;
    if (std::abs(f.area) > 1e-6f) f.farther = glm::vec2(ab.z * ac.y - ac.z * ab.y, ac.z * ab.x - ab.z * ac.x) / f.area;
    return f;
  }
  // For wide faces, the pixels are enough. The tip of a splinter lies between them: it may be in the sun although none
  // of the pixels are, or vice versa.
  bool IsRimAlike(const Face& f, bool inShade, float tolerance) const {
    constexpr float narrow = 10;  // pixels
    constexpr int steps = 8;      // on each side
    float longest = 0;
    for (int i = 0; i < 3; ++i)
      longest = std::max(longest, glm::distance(glm::vec2(f.corners[i]), glm::vec2(f.corners[(i + 1) % 3])));
    if (std::abs(f.area) > narrow * longest) return true;
    const glm::vec3 middle = (f.corners[0] + f.corners[1] + f.corners[2]) / 3.f;
    for (int i = 0; i < 3 * steps; ++i) {
      const glm::vec3 &a = f.corners[i / steps], &b = f.corners[(i / steps + 1) % 3];
      const glm::vec3 p = glm::mix(glm::mix(a, b, float(i % steps) / steps), middle, .05f);
      const glm::ivec2 point = glm::clamp(glm::ivec2(p), 0, side - 1);
      if ((nearest[size_t(point.y * side + point.x)] < p.z - tolerance) != inShade) return false;
    }
    return true;
  }
  // Calls `each` with the index and the depth of all pixels in these rows whose centre is in the face, until it returns
  // false.
  template <class F>
  static void EachPoint(const Face& f, Rows rows, F each) {
    if (std::abs(f.area) < 1e-6f) return;
    const glm::vec3 &a = f.corners[0], &b = f.corners[1], &c = f.corners[2];
    const int top = std::max(int(std::ceil(std::min({a.y, b.y, c.y}) - .5f)), rows.from),
              bottom = std::min(int(std::floor(std::max({a.y, b.y, c.y}) - .5f)), rows.end - 1);
    for (int y = top; y <= bottom; ++y) {
      const float row = float(y) + .5f;
      float from = 0, to = side;  // range of the row inside the face
      for (int k = 0; k < 3; ++k) {
        const glm::vec3 &p = f.corners[k], &q = f.corners[(k + 1) % 3];
        if (p.y == q.y) continue;
        const float x = p.x + (q.x - p.x) * (row - p.y) / (q.y - p.y);
        if ((q.y > p.y) == (f.area > 0)) to = std::min(to, x);
        else from = std::max(from, x);
      }
      const int last = std::min(int(std::floor(to - .5f)), side - 1);
      for (int x = std::max(int(std::ceil(from - .5f)), 0); x <= last; ++x)
        if (!each(size_t(y * side + x), a.z + (float(x) + .5f - a.x) * f.farther.x + (row - a.y) * f.farther.y)) return;
    }
  }

  const Model& map;
  const glm::vec3 sun;
  glm::mat4 fromSun;
  std::unique_ptr<float[]> nearest;
};
}  // namespace

bool MapShade::Hides(const Bounds& bounds) const {
  constexpr float touching = .1f;  // metres
  const Bounds b = bounds.Moved(fromSun);
  const glm::ivec2 from = glm::floor(glm::vec2(b.centre - b.half)), to = glm::floor(glm::vec2(b.centre + b.half));
  if (from.x < 0 || from.y < 0 || to.x >= side || to.y >= side) return false;
  for (int y = from.y; y <= to.y; ++y)
    for (int x = from.x; x <= to.x; ++x)
      if (farthest[size_t(y * side + x)] > b.centre.z - b.half.z - touching) return false;
  return true;
}

void FindSunlight(Model& map, glm::vec3 towardsSun, std::span<const MapPart> others) {
  const SunPicture picture(map, towardsSun, others);
  map.sunDirection = towardsSun;
  map.shade = picture.Shade();
  for (size_t level = 0; level < Model::Shadow; ++level) {
    ModelMesh& mesh = map.levels[level];
    mesh.triangleSunlight.resize(mesh.indices.size() / 3);
    InParallel(parts, [&](size_t part) {
      const size_t end = mesh.triangleSunlight.size() * (part + 1) / parts;
      for (size_t i = mesh.triangleSunlight.size() * part / parts; i < end; ++i)
        mesh.triangleSunlight[i] = picture.On(mesh, i * 3);
    });
  }
}
}  // namespace engine
