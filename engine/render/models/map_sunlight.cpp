#include "map_sunlight.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

namespace engine {
namespace {
constexpr int side = 2048;  // of the depth map, in pixels
constexpr size_t threads = 8;
constexpr float lift = .045f;  // metres above a surface at which its shadow is looked up, as in the shader
constexpr float noDepth = 1e9f;

// A shadow map of the whole map, rasterised by the processor.
class SunDepthMap {
 public:
  SunDepthMap(const Model& m, glm::vec3 towardsSun, std::span<const MapPart> others)
      : map(m), sun(towardsSun), nearest(std::make_unique_for_overwrite<float[]>(size_t(side * side))) {
    const glm::vec3 up = std::abs(sun.y) > .99f ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0);
    const glm::mat4 view = glm::lookAtLH(glm::vec3(0), -sun, up);
    const glm::vec3 centre = view * glm::vec4(map.centre, 1);
    const float pixelsPerMetre = float(side) / (2 * map.radius);
    fromSun = glm::scale(glm::mat4(1), {pixelsPerMetre, pixelsPerMetre, 1}) *
              glm::translate(glm::mat4(1), {map.radius - centre.x, map.radius - centre.y, 0}) * view;
    InParallel(threads, [&](size_t thread) {  // each one draws its own rows
      const Rows rows{side * int(thread) / int(threads), side * int(thread + 1) / int(threads)};
      std::fill(&nearest[size_t(rows.first * side)], &nearest[size_t(rows.end * side)], noDepth);
      Draw(map, glm::mat4(1), rows);
      for (const MapPart& other : others) Draw(*other.model, other.transform, rows);
    });
  }

  // `first` is the position of the triangle in the mesh's indices.
  Sunlight SunlightOn(const ModelMesh& mesh, size_t first) const {
    constexpr int minPixels = 12;     // smaller triangles can't be judged
    constexpr float minCosine = .5f;  // at a flatter angle, the sun hardly sees narrow things on a triangle
    if (IsTurnedAway(mesh, first)) return Sunlight::None;
    const Triangle triangle = Project(mesh, first, glm::scale(glm::mat4(1), glm::vec3(map.unit)), lift);
    if (triangle.cosine <= 0) return Sunlight::Some;
    // Solids that cast shadows are simpler than the visible ones, and steep ones are moved back a little when they are
    // drawn. So things that are very close to a triangle may cast a shadow on it or not.
    const float tolerance = .02f + 1.5f * std::max(std::abs(triangle.depthSlope.x), std::abs(triangle.depthSlope.y));
    int litPixels = 0, shadedPixels = 0;
    bool isSure = true;
    EachPixel(triangle, {0, side}, [&](size_t pixel, float depth) {
      const float occluder = nearest[pixel];
      ++(occluder < depth ? shadedPixels : litPixels);
      isSure = !shadedPixels || (!litPixels && occluder < depth - tolerance);
      return isSure;
    });
    if (!isSure || litPixels + shadedPixels < minPixels) return Sunlight::Some;
    const bool isShaded = !litPixels;
    if (!IsRimAlike(triangle, isShaded, tolerance)) return Sunlight::Some;
    if (isShaded) return Sunlight::None;
    return triangle.cosine > minCosine ? Sunlight::Full : Sunlight::Some;
  }

  std::shared_ptr<MapShade> Shade() const {  // scales the depth map down
    constexpr int scale = side / MapShade::side;
    auto out = std::make_shared<MapShade>();
    out->fromSun = glm::scale(glm::mat4(1), {1.f / scale, 1.f / scale, 1}) * fromSun;
    out->farthest.assign(size_t(MapShade::side * MapShade::side), -noDepth);
    for (int y = 0; y < side; ++y)
      for (int x = 0; x < side; ++x) {
        float& farthest = out->farthest[size_t(y / scale * MapShade::side + x / scale)];
        farthest = std::max(farthest, nearest[size_t(y * side + x)]);
      }
    return out;
  }

 private:
  struct Triangle {
    glm::vec3 vertices[3];    // in pixels, and metres from the sun
    float cosine;             // between the normal and the direction to the sun
    glm::vec2 depthSlope{0};  // change of depth per pixel
    float area = 0;           // doubled; negative if the vertices are in reverse order
  };
  struct Rows {
    int first, end;
  };

  bool IsTurnedAway(const ModelMesh& mesh, size_t first) const {
    for (size_t i = first; i < first + 3; ++i) {
      const int8_t(&normal)[4] = mesh.VertexAt(i).normal;
      if (glm::dot(glm::vec3(normal[0], normal[1], normal[2]), sun) > 0) return false;
    }
    return true;
  }

  // Moves the triangle by `offset` metres along its normal.
  Triangle Project(const ModelMesh& mesh, size_t first, const glm::mat4& toWorld, float offset) const {
    glm::vec3 world[3];
    for (size_t i = 0; i < 3; ++i) {
      const int16_t(&packed)[3] = mesh.VertexAt(first + i).position;
      world[i] = toWorld * glm::vec4(packed[0], packed[1], packed[2], 1);
    }
    const glm::vec3 normal = glm::cross(world[1] - world[0], world[2] - world[0]);
    const float length = std::max(glm::length(normal), 1e-9f);
    Triangle out{.vertices = {}, .cosine = glm::dot(normal, sun) / length};
    for (int i = 0; i < 3; ++i) out.vertices[i] = fromSun * glm::vec4(world[i] + normal * (offset / length), 1);
    const glm::vec3 ab = out.vertices[1] - out.vertices[0], ac = out.vertices[2] - out.vertices[0];
    out.area = ab.x * ac.y - ab.y * ac.x;
    if (std::abs(out.area) > 1e-6f)
      out.depthSlope = glm::vec2(ab.z * ac.y - ac.z * ab.y, ac.z * ab.x - ab.z * ac.x) / out.area;
    return out;
  }

  // Draws the solids of a model that cast shadows.
  void Draw(const Model& model, const glm::mat4& transform, Rows rows) {
    const ModelMesh& solids = model.levels[Model::Shadow];
    const bool isMirrored = glm::determinant(glm::mat3(transform)) < 0;
    std::vector<glm::mat4> bones;
    for (int used : model.usedBones)
      bones.push_back(glm::scale(transform * model.bones[size_t(used)].rest, glm::vec3(model.unit)));
    for (size_t i = 0; i < solids.indices.size(); i += 3) {
      const Triangle triangle = Project(solids, i, bones[solids.VertexAt(i).bone], 0);
      const bool isBackFace = (triangle.cosine > 0) == isMirrored;
      if (isBackFace) continue;
      EachPixel(triangle, rows, [this](size_t pixel, float depth) {
        nearest[pixel] = std::min(nearest[pixel], depth);
        return true;
      });
    }
  }

  // For wide triangles, the pixels are enough. The tip of a sliver lies between them: it may be in the sun although
  // none of the pixels are, or vice versa.
  bool IsRimAlike(const Triangle& triangle, bool isShaded, float tolerance) const {
    constexpr float minWidth = 10;  // pixels
    constexpr int steps = 8;        // on each edge
    const glm::vec3(&v)[3] = triangle.vertices;
    float longest = 0;
    for (int i = 0; i < 3; ++i) longest = std::max(longest, glm::distance(glm::vec2(v[i]), glm::vec2(v[(i + 1) % 3])));
    if (std::abs(triangle.area) > minWidth * longest) return true;
    const glm::vec3 centre = (v[0] + v[1] + v[2]) / 3.f;
    for (int i = 0; i < 3 * steps; ++i) {
      const glm::vec3 &a = v[i / steps], &b = v[(i / steps + 1) % 3];
      const glm::vec3 point = glm::mix(glm::mix(a, b, float(i % steps) / steps), centre, .05f);
      const glm::ivec2 pixel = glm::clamp(glm::ivec2(point), 0, side - 1);
      if ((nearest[size_t(pixel.y * side + pixel.x)] < point.z - tolerance) != isShaded) return false;
    }
    return true;
  }

  // Scanline rasterisation: calls `f` with the index and the depth of all pixels in these rows whose centre is in the
  // triangle, until it returns false.
  template <class F>
  static void EachPixel(const Triangle& triangle, Rows rows, F f) {
    if (std::abs(triangle.area) < 1e-6f) return;
    const glm::vec3 &a = triangle.vertices[0], &b = triangle.vertices[1], &c = triangle.vertices[2];
    const int top = std::max(int(std::ceil(std::min({a.y, b.y, c.y}) - .5f)), rows.first),
              bottom = std::min(int(std::floor(std::max({a.y, b.y, c.y}) - .5f)), rows.end - 1);
    for (int y = top; y <= bottom; ++y) {
      const float centreY = float(y) + .5f;
      float left = 0, right = side;
      for (int i = 0; i < 3; ++i) {
        const glm::vec3 &p = triangle.vertices[i], &q = triangle.vertices[(i + 1) % 3];
        if (p.y == q.y) continue;
        const float x = p.x + (q.x - p.x) * (centreY - p.y) / (q.y - p.y);
        const bool isRightEdge = (q.y > p.y) == (triangle.area > 0);
        if (isRightEdge) right = std::min(right, x);
        else left = std::max(left, x);
      }
      const int first = std::max(int(std::ceil(left - .5f)), 0),
                last = std::min(int(std::floor(right - .5f)), side - 1);
      for (int x = first; x <= last; ++x) {
        const float depth =
            a.z + (float(x) + .5f - a.x) * triangle.depthSlope.x + (centreY - a.y) * triangle.depthSlope.y;
        if (!f(size_t(y * side + x), depth)) return;
      }
    }
  }

  const Model& map;
  const glm::vec3 sun;
  glm::mat4 fromSun;                 // from the world to pixels, and metres from the sun
  std::unique_ptr<float[]> nearest;  // depth of each pixel
};
}  // namespace

bool MapShade::Hides(const Bounds& bounds) const {
  constexpr float minDistance = .1f;  // metres behind what casts the shade
  const Bounds b = bounds.Transformed(fromSun);
  const glm::ivec2 from = glm::floor(glm::vec2(b.centre - b.half)), to = glm::floor(glm::vec2(b.centre + b.half));
  if (from.x < 0 || from.y < 0 || to.x >= side || to.y >= side) return false;
  for (int y = from.y; y <= to.y; ++y)
    for (int x = from.x; x <= to.x; ++x)
      if (farthest[size_t(y * side + x)] > b.centre.z - b.half.z - minDistance) return false;
  return true;
}

void FindSunlight(Model& map, glm::vec3 towardsSun, std::span<const MapPart> others) {
  const SunDepthMap depthMap(map, towardsSun, others);
  map.sunDirection = towardsSun;
  map.shade = depthMap.Shade();
  for (size_t level = 0; level < Model::Shadow; ++level) {
    ModelMesh& mesh = map.levels[level];
    mesh.triangleSunlight.resize(mesh.indices.size() / 3);
    InParallel(threads, [&](size_t thread) {
      const size_t end = mesh.triangleSunlight.size() * (thread + 1) / threads;
      for (size_t i = mesh.triangleSunlight.size() * thread / threads; i < end; ++i)
        mesh.triangleSunlight[i] = depthMap.SunlightOn(mesh, i * 3);
    });
  }
}
}  // namespace engine
