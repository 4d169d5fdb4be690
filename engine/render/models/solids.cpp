#include "solids.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/constants.hpp>

namespace engine {
namespace {
constexpr float maxTileSize = 800;  // centimetres; larger faces are split, since light and fog are per corner
constexpr float maxTiles = 450;     // on each axis; enough to report a wrong size, but not to fill the memory
int Tiles(float length) { return int(std::clamp(std::ceil(length / maxTileSize - .01f), 1.f, maxTiles)); }
float Cross(glm::vec2 a, glm::vec2 b) { return a.x * b.y - a.y * b.x; }
float Turn(glm::vec2 a, glm::vec2 b, glm::vec2 c) { return Cross(b - a, c - a); }

// Triangulates a flat anticlockwise outline by ear clipping.
std::vector<std::array<size_t, 3>> Ears(const std::vector<glm::vec2>& outline) {
  std::vector<std::array<size_t, 3>> out;
  std::vector<size_t> left(outline.size());
  for (size_t i = 0; i < left.size(); ++i) left[i] = i;
  for (size_t i = 0, tried = 0; left.size() > 2 && tried <= left.size();) {
    const size_t n = left.size(), a = left[(i + n - 1) % n], b = left[i % n], c = left[(i + 1) % n];
    const float turn = Turn(outline[a], outline[b], outline[c]);
    const bool straight = std::abs(turn) < 1e-6f;
    const bool ear = turn > 0 && std::none_of(left.begin(), left.end(), [&](size_t k) {
                       return k != a && k != b && k != c && Turn(outline[a], outline[b], outline[k]) >= 0 &&
                              Turn(outline[b], outline[c], outline[k]) >= 0 &&
                              Turn(outline[c], outline[a], outline[k]) >= 0;
                     });
    if (straight || ear) {
      if (!straight) out.push_back({a, b, c});
      left.erase(left.begin() + long(i % n));
      tried = 0;
    } else {
      ++i;
      ++tried;
    }
  }
  return out;
}
}  // namespace

Finish SolidMaker::WornFinish() const {
  Finish f = finish;
  if (f.soft) return f;
  f.colour = glm::min(f.colour * 1.35f + .05f, glm::vec3(1));
  f.gloss = std::min(f.gloss * 1.3f, 1.f);
  return f;
}

void SolidMaker::Triangle(const Finish& f, const glm::vec3 (&at)[3], const glm::vec3 (&normal)[3]) const {
  const glm::mat3 turn = glm::inverse(glm::transpose(glm::mat3(transform)));
  for (int i : {0, mirrored ? 2 : 1, mirrored ? 1 : 2})
    triangles.push_back({glm::vec3(transform * glm::vec4(at[i], 1)), glm::normalize(turn * normal[i]), f, bone});
}
void SolidMaker::Face(const Finish& f, const std::vector<glm::vec3>& corners, glm::vec3 outwards) const {
  glm::vec3 n(0);
  for (size_t i = 0; i < corners.size(); ++i) n += glm::cross(corners[i], corners[(i + 1) % corners.size()]);
  if (glm::length(n) < 1e-6f) return;
  n = glm::normalize(n);
  const bool turned = glm::dot(n, outwards) < 0;
  if (turned) n = -n;
  for (size_t i = 1; i + 1 < corners.size(); ++i)
    Triangle(f, {corners[0], corners[turned ? i + 1 : i], corners[turned ? i : i + 1]}, {n, n, n});
}

void SolidMaker::Box(glm::vec3 size, float bevel, glm::vec2 top, glm::vec3 lean) const {
  const glm::vec3 half = size * .5f;
  const float b = std::min(bevel, std::min({half.x, half.y, half.z}) * .95f);
  auto shaped = [&](glm::vec3 p) {
    const float up = p.y / size.y + .5f;
    const glm::vec2 narrow = glm::mix(glm::vec2(1), top, up);
    return glm::vec3(p.x * narrow.x, p.y, p.z * narrow.y) + lean * up;
  };
  // A face between four corners, split into tiles in both directions.
  auto patch = [&](const Finish& f, glm::vec3 a, glm::vec3 alongU, glm::vec3 alongV, int u, int v, glm::vec3 outwards) {
    for (int i = 0; i < u; ++i)
      for (int j = 0; j < v; ++j) {
        auto corner = [&](int x, int y) {
          return shaped(a + alongU * (float(i + x) / float(u)) + alongV * (float(j + y) / float(v)));
        };
        Face(f, {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)}, outwards);
      }
  };
  auto vector = [](int axis, float length) {
    glm::vec3 v(0);
    v[axis] = length;
    return v;
  };

  for (int a = 0; a < 3; ++a)
    for (float side : {-1.f, 1.f}) {
      const int u = (a + 1) % 3, v = (a + 2) % 3;
      const glm::vec3 corner = vector(a, side * half[a]) - vector(u, half[u] - b) - vector(v, half[v] - b);
      patch(finish, corner, vector(u, size[u] - 2 * b), vector(v, size[v] - 2 * b), Tiles(size[u]), Tiles(size[v]),
            vector(a, side));
    }
  if (b <= 0) return;
  const Finish worn = WornFinish();
  for (int a = 0; a < 3; ++a)  // edges parallel to each axis
    for (float i : {-1.f, 1.f})
      for (float j : {-1.f, 1.f}) {
        const int u = (a + 1) % 3, v = (a + 2) % 3;
        const glm::vec3 corner = vector(u, i * half[u]) + vector(v, j * (half[v] - b)) - vector(a, half[a] - b);
        patch(worn, corner, vector(a, size[a] - 2 * b), vector(u, -i * b) + vector(v, j * b), Tiles(size[a]), 1,
              vector(u, i) + vector(v, j));
      }
  for (float x : {-1.f, 1.f})
    for (float y : {-1.f, 1.f})
      for (float z : {-1.f, 1.f}) {
        const glm::vec3 s(x, y, z);
        Face(worn,
             {shaped(s * (half - glm::vec3(0, b, b))), shaped(s * (half - glm::vec3(b, 0, b))),
              shaped(s * (half - glm::vec3(b, b, 0)))},
             s);
      }
}

void SolidMaker::Plate(std::vector<glm::vec2> outline, float width, float bevel) const {
  const size_t n = outline.size();
  if (n < 3) return;
  float area = 0;
  for (size_t i = 0; i < n; ++i) area += Cross(outline[i], outline[(i + 1) % n]);
  if (area < 0) std::reverse(outline.begin(), outline.end());
  std::vector<glm::vec2> rim(n);  // the outline moved inwards
  for (size_t i = 0; i < n; ++i) {
    const glm::vec2 to = glm::normalize(outline[i] - outline[(i + n - 1) % n]),
                    from = glm::normalize(outline[(i + 1) % n] - outline[i]);
    const glm::vec2 inwards = glm::vec2(-to.y, to.x) + glm::vec2(-from.y, from.x);
    const float l = glm::dot(inwards, inwards);
    rim[i] = outline[i] + inwards * (l > .15f ? 2 * bevel / l : bevel);
  }
  const Finish worn = WornFinish();
  const float half = width / 2, shoulder = half - bevel;
  auto at = [](glm::vec2 p, float x) { return glm::vec3(x, p.y, p.x); };
  for (size_t i = 0; i < n; ++i) {
    const size_t j = (i + 1) % n;
    const glm::vec2 way = glm::normalize(outline[j] - outline[i]);
    const glm::vec3 outwards(0, -way.x, way.y);
    Face(finish,
         {at(outline[i], -shoulder), at(outline[j], -shoulder), at(outline[j], shoulder), at(outline[i], shoulder)},
         outwards);
    if (bevel > 0)
      for (float s : {-1.f, 1.f})
        Face(worn,
             {at(outline[i], s * shoulder), at(outline[j], s * shoulder), at(rim[j], s * half), at(rim[i], s * half)},
             outwards + glm::vec3(s, 0, 0));
  }
  for (auto& ear : Ears(rim))
    for (float s : {-1.f, 1.f})
      Face(finish, {at(rim[ear[0]], s * half), at(rim[ear[1]], s * half), at(rim[ear[2]], s * half)}, {s, 0, 0});
}

void SolidMaker::Turned(const std::vector<glm::vec2>& profile, int sides, float flat, bool facets) const {
  if (profile.size() < 2) return;
  const size_t pieces = profile.size() - 1;
  std::vector<glm::vec2> slope(pieces);  // normal of each piece
  for (size_t i = 0; i < pieces; ++i) {
    const glm::vec2 d = profile[i + 1] - profile[i];
    slope[i] = glm::length(d) > 1e-6f ? glm::normalize(glm::vec2(-d.y, d.x)) : glm::vec2(0, 1);
  }
  auto smooth = [&](size_t i, size_t neighbour) {  // smooth where the profile bends gently, otherwise an edge
    return neighbour < pieces && glm::dot(slope[i], slope[neighbour]) > .7f
               ? glm::normalize(slope[i] + slope[neighbour])
               : slope[i];
  };
  auto point = [&](glm::vec2 p, float angle) {
    return glm::vec3(std::cos(angle) * p.y, std::sin(angle) * p.y * flat, p.x);
  };
  auto normal = [&](glm::vec2 s, float angle) {
    return glm::normalize(glm::vec3(std::cos(angle) * s.y, std::sin(angle) * s.y / flat, s.x));
  };
  const float step = glm::two_pi<float>() / float(sides);
  for (size_t i = 0; i < pieces; ++i) {
    const glm::vec2 from = profile[i], to = profile[i + 1], nFrom = smooth(i, i - 1), nTo = smooth(i, i + 1);
    for (int k = 0; k < sides; ++k) {
      const float a = step * (float(k) + .5f), b = a + step, na = facets ? a + step / 2 : a, nb = facets ? na : b;
      if (to.y > 1e-6f)
        Triangle(finish, {point(from, a), point(to, b), point(to, a)},
                 {normal(nFrom, na), normal(nTo, nb), normal(nTo, na)});
      if (from.y > 1e-6f)
        Triangle(finish, {point(from, a), point(from, b), point(to, b)},
                 {normal(nFrom, na), normal(nFrom, nb), normal(nTo, nb)});
    }
  }
}
}  // namespace engine
