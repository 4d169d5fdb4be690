/*
 * Appends the triangles of boxes, extruded outlines and turned profiles to a list that the caller
 * owns. Box and Plate cut their surfaces into flat convex polygons for AddPolygon, which finds the
 * normal and turns the front outwards. Turned works out its own normals and winding, so it calls
 * AddTriangle directly. Both paths end in AddTriangle, which applies the transform, the mirroring
 * and the bone, so these have to be set before a shape is added.
 */
#include "solids.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/constants.hpp>

namespace engine {
namespace {
constexpr float maxTileSize = 800;  // centimetres; larger sides are split, since light and fog are per vertex
constexpr float maxTiles = 450;     // on each axis; enough to report a wrong size, but not to fill the memory
// The .01 lets a side be 8 cm too long before it gets another tile: 805 gives ceil(.996) = 1, but
// 1000 gives ceil(1.24) = 2. AddSide divides by the result, so it is at least 1.
int TileCount(float length) { return int(std::clamp(std::ceil(length / maxTileSize - .01f), 1.f, maxTiles)); }

float Cross(glm::vec2 a, glm::vec2 b) { return a.x * b.y - a.y * b.x; }
// Twice the area of a triangle; positive if it is anticlockwise.
float SignedArea(glm::vec2 a, glm::vec2 b, glm::vec2 c) { return Cross(b - a, c - a); }

// Triangulates a flat anticlockwise outline by ear clipping.
std::vector<std::array<size_t, 3>> Triangulate(const std::vector<glm::vec2>& outline) {
  std::vector<std::array<size_t, 3>> out;
  std::vector<size_t> left(outline.size());  // vertices that haven't been cut off
  for (size_t i = 0; i < left.size(); ++i) left[i] = i;
  // `tried` counts the corners refused since the last cut. Once it exceeds the number of vertices
  // left, there is no ear to find, as can happen if the outline crosses itself, and the loop ends
  // with the triangles found so far.
  for (size_t i = 0, tried = 0; left.size() > 2 && tried <= left.size();) {
    const size_t n = left.size(), a = left[(i + n - 1) % n], b = left[i % n], c = left[(i + 1) % n];
    auto isInside = [&](size_t k) {
      return k != a && k != b && k != c && SignedArea(outline[a], outline[b], outline[k]) >= 0 &&
             SignedArea(outline[b], outline[c], outline[k]) >= 0 && SignedArea(outline[c], outline[a], outline[k]) >= 0;
    };
    const float area = SignedArea(outline[a], outline[b], outline[c]);
    // Such a corner is dropped without a triangle. If it stayed, it could block other ears,
    // because isInside includes the border.
    const bool isStraight = std::abs(area) < 1e-6f;
    const bool isEar = area > 0 && std::none_of(left.begin(), left.end(), isInside);
    if (isStraight || isEar) {
      if (!isStraight) out.push_back({a, b, c});
      left.erase(left.begin() + long(i % n));
      tried = 0;
    } else {
      ++i;
      ++tried;
    }
  }
  return out;
}

// Moves an anticlockwise outline inwards.
std::vector<glm::vec2> Inset(const std::vector<glm::vec2>& outline, float distance) {
  const size_t n = outline.size();
  std::vector<glm::vec2> out(n);
  for (size_t i = 0; i < n; ++i) {
    const glm::vec2 to = glm::normalize(outline[i] - outline[(i + n - 1) % n]),
                    from = glm::normalize(outline[(i + 1) % n] - outline[i]);
    // The dot product of `inwards` with either edge normal is l / 2, so the factor 2 * distance /
    // l moves both edges by exactly `distance`. At a right angle, the normals (0, 1) and (-1, 0)
    // give (-1, 1) and l = 2, so the point moves by `distance` on each axis. Neighbouring points
    // have to differ, or normalising gives NaN.
    const glm::vec2 inwards = glm::vec2(-to.y, to.x) + glm::vec2(-from.y, from.x);
    const float l = glm::dot(inwards, inwards);  // small at sharp corners, which would move too far
    out[i] = outline[i] + inwards * (l > .15f ? 2 * distance / l : distance);
  }
  return out;
}

glm::vec3 AlongAxis(int axis, float length) {
  glm::vec3 v(0);
  v[axis] = length;
  return v;
}
}  // namespace

// A colour of .5 becomes .725 and a gloss of .2 becomes .26.
SolidMaterial SolidMaker::WornMaterial() const {
  SolidMaterial m = material;
  if (m.soft) return m;
  m.colour = glm::min(m.colour * 1.35f + .05f, glm::vec3(1));
  m.gloss = std::min(m.gloss * 1.3f, 1.f);
  return m;
}

// The inverse transpose keeps normals perpendicular when the transform scales the axes
// differently. A mirroring transform reverses the winding, so two vertices swap places to restore
// it. `mirrored` isn't derived from the transform; whoever sets one has to set the other to match.
void SolidMaker::AddTriangle(const SolidMaterial& m, const glm::vec3 (&positions)[3],
                             const glm::vec3 (&normals)[3]) const {
  const glm::mat3 normalMatrix = glm::inverse(glm::transpose(glm::mat3(transform)));
  for (int i : {0, mirrored ? 2 : 1, mirrored ? 1 : 2})
    triangles.push_back(
        {glm::vec3(transform * glm::vec4(positions[i], 1)), glm::normalize(normalMatrix * normals[i]), m, bone});
}
// Just the sign of the dot product with `outwards` counts, so callers can pass rough diagonals.
// The polygon becomes a fan around its first vertex, which is why it has to be convex.
void SolidMaker::AddPolygon(const SolidMaterial& m, const std::vector<glm::vec3>& positions, glm::vec3 outwards) const {
  glm::vec3 normal(0);  // by Newell's method, which works even if some of the vertices coincide
  for (size_t i = 0; i < positions.size(); ++i)
    normal += glm::cross(positions[i], positions[(i + 1) % positions.size()]);
  if (glm::length(normal) < 1e-6f) return;
  normal = glm::normalize(normal);
  const bool isReversed = glm::dot(normal, outwards) < 0;
  if (isReversed) normal = -normal;
  for (size_t i = 1; i + 1 < positions.size(); ++i)
    AddTriangle(m, {positions[0], positions[isReversed ? i + 1 : i], positions[isReversed ? i : i + 1]},
                {normal, normal, normal});
}

// ---- boxes

// The faces end where the bevels begin. The upper end may be scaled and shifted.
struct SolidMaker::BoxShape {
  glm::vec3 size, half;
  float bevel;
  glm::vec2 top;
  glm::vec3 lean;

  // `p` is a point of the undeformed box, whose height can't be 0. Halfway up, a `top` of (.5, 1)
  // scales x by .75 and leaves z, and half of `lean` is added.
  glm::vec3 Deformed(glm::vec3 p) const {
    const float height = p.y / size.y + .5f;  // 0 to 1
    const glm::vec2 scale = glm::mix(glm::vec2(1), top, height);
    return glm::vec3(p.x * scale.x, p.y, p.z * scale.y) + lean * height;
  }
};
// A rectangle on an undeformed box, from one of its corners along two edges. It is split into tiles.
struct SolidMaker::Side {
  glm::vec3 corner, edgeU, edgeV;
  int tilesU, tilesV;
};

void SolidMaker::Box(glm::vec3 size, float bevel, glm::vec2 top, glm::vec3 lean) const {
  const glm::vec3 half = size * .5f;
  // The limit leaves some of each face: a box of 10 x 4 x 20 with a bevel of 3 gets 1.9, so .2 of
  // the 4 remains.
  const BoxShape box{size, half, std::min(bevel, std::min({half.x, half.y, half.z}) * .95f), top, lean};
  AddFaces(box);
  if (box.bevel <= 0) return;
  AddBevels(box);
  AddCorners(box);
}
void SolidMaker::AddFaces(const BoxShape& box) const {
  const float b = box.bevel;
  for (int axis = 0; axis < 3; ++axis)
    for (float side : {-1.f, 1.f}) {
      const int u = (axis + 1) % 3, v = (axis + 2) % 3;
      const glm::vec3 corner =
          AlongAxis(axis, side * box.half[axis]) - AlongAxis(u, box.half[u] - b) - AlongAxis(v, box.half[v] - b);
      // Tiles are counted from the full size, as in AddBevels, so that a face and its bevel split
      // their common edge at the same points and no cracks open.
      AddSide(material, box,
              {.corner = corner,
               .edgeU = AlongAxis(u, box.size[u] - 2 * b),
               .edgeV = AlongAxis(v, box.size[v] - 2 * b),
               .tilesU = TileCount(box.size[u]),
               .tilesV = TileCount(box.size[v])},
              AlongAxis(axis, side));
    }
}
// Each axis has four edges that are parallel to it.
void SolidMaker::AddBevels(const BoxShape& box) const {
  const float b = box.bevel;
  for (int axis = 0; axis < 3; ++axis)
    for (float sideU : {-1.f, 1.f})
      for (float sideV : {-1.f, 1.f}) {
        // The bevel runs along `axis` and slopes from the face of u to the face of v. With half
        // sizes of 5 and a bevel of 1, it goes from (5, 4) to (4, 5).
        const int u = (axis + 1) % 3, v = (axis + 2) % 3;
        const glm::vec3 corner = AlongAxis(u, sideU * box.half[u]) + AlongAxis(v, sideV * (box.half[v] - b)) -
                                 AlongAxis(axis, box.half[axis] - b);
        AddSide(WornMaterial(), box,
                {.corner = corner,
                 .edgeU = AlongAxis(axis, box.size[axis] - 2 * b),
                 .edgeV = AlongAxis(u, -sideU * b) + AlongAxis(v, sideV * b),
                 .tilesU = TileCount(box.size[axis]),
                 .tilesV = 1},
                AlongAxis(u, sideU) + AlongAxis(v, sideV));
      }
}
// A corner is a triangle between three bevels.
void SolidMaker::AddCorners(const BoxShape& box) const {
  const float b = box.bevel;
  for (float x : {-1.f, 1.f})
    for (float y : {-1.f, 1.f})
      for (float z : {-1.f, 1.f}) {
        // Each point lies on one of the three faces, pulled in by the bevel on the other two axes.
        // The signs reverse the winding at half of the corners, which AddPolygon puts right.
        const glm::vec3 side(x, y, z);
        AddPolygon(
            WornMaterial(),
            {box.Deformed(side * (box.half - glm::vec3(0, b, b))), box.Deformed(side * (box.half - glm::vec3(b, 0, b))),
             box.Deformed(side * (box.half - glm::vec3(b, b, 0)))},
            side);
      }
}
void SolidMaker::AddSide(const SolidMaterial& m, const BoxShape& box, const Side& side, glm::vec3 outwards) const {
  auto point = [&](int u, int v) {
    return box.Deformed(side.corner + side.edgeU * (float(u) / float(side.tilesU)) +
                        side.edgeV * (float(v) / float(side.tilesV)));
  };
  for (int u = 0; u < side.tilesU; ++u)
    for (int v = 0; v < side.tilesV; ++v)
      AddPolygon(m, {point(u, v), point(u + 1, v), point(u + 1, v + 1), point(u, v + 1)}, outwards);
}

// ---- plates and surfaces of revolution

void SolidMaker::Plate(std::vector<glm::vec2> outline, float width, float bevel) const {
  const size_t n = outline.size();
  if (n < 3) return;
  float area = 0;
  for (size_t i = 0; i < n; ++i) area += Cross(outline[i], outline[(i + 1) % n]);
  // Inset, Triangulate and `outwards` below rely on an anticlockwise outline.
  if (area < 0) std::reverse(outline.begin(), outline.end());
  const std::vector<glm::vec2> inner = Inset(outline, bevel);  // of both large sides
  const SolidMaterial worn = WornMaterial();
  // The rim has its full outline up to `edge` and narrows to `inner` at `half`. Unlike in Box,
  // nothing limits the bevel, so it has to be less than half the width.
  const float half = width / 2, edge = half - bevel;
  auto at = [](glm::vec2 p, float x) { return glm::vec3(x, p.y, p.x); };
  for (size_t i = 0; i < n; ++i) {
    const size_t next = (i + 1) % n;
    const glm::vec2 direction = glm::normalize(outline[next] - outline[i]);
    // The direction of the edge, turned clockwise by a quarter. The bottom edge runs along +z, so
    // (1, 0) becomes (0, -1, 0), which is down.
    const glm::vec3 outwards(0, -direction.x, direction.y);
    AddPolygon(material,
               {at(outline[i], -edge), at(outline[next], -edge), at(outline[next], edge), at(outline[i], edge)},
               outwards);
    if (bevel > 0)
      for (float side : {-1.f, 1.f})
        AddPolygon(worn,
                   {at(outline[i], side * edge), at(outline[next], side * edge), at(inner[next], side * half),
                    at(inner[i], side * half)},
                   outwards + glm::vec3(side, 0, 0));
  }
  // The outline may be concave, but AddPolygon needs convex shapes. Both sides use the same
  // triangles, and AddPolygon orients them.
  for (const auto& [a, b, c] : Triangulate(inner))
    for (float side : {-1.f, 1.f})
      AddPolygon(material, {at(inner[a], side * half), at(inner[b], side * half), at(inner[c], side * half)},
                 {side, 0, 0});
}

// Winding and normals follow from the order of the profile, so z has to rise along the outside.
// The points (0, 0), (0, 5), (10, 5), (10, 0) make a closed cylinder, with the profile normals
// (-1, 0), (0, 1) and (1, 0).
void SolidMaker::Turned(const std::vector<glm::vec2>& profile, int sides, float flat, bool facets) const {
  if (profile.size() < 2) return;
  const size_t segments = profile.size() - 1;
  std::vector<glm::vec2> normals(segments);  // of the profile
  for (size_t i = 0; i < segments; ++i) {
    const glm::vec2 d = profile[i + 1] - profile[i];
    normals[i] = glm::length(d) > 1e-6f ? glm::normalize(glm::vec2(-d.y, d.x)) : glm::vec2(0, 1);
  }
  // Smooth where the profile bends gently, otherwise an edge.
  auto normalTowards = [&](size_t segment, size_t neighbour) {
    // For the first segment, `i - 1` wraps round to the largest size_t, so this comparison covers
    // both ends of the profile. The limit of .7 is a bend of about 45 degrees.
    const bool isSmooth = neighbour < segments && glm::dot(normals[segment], normals[neighbour]) > .7f;
    return isSmooth ? glm::normalize(normals[segment] + normals[neighbour]) : normals[segment];
  };
  auto position = [&](glm::vec2 p, float angle) {
    return glm::vec3(std::cos(angle) * p.y, std::sin(angle) * p.y * flat, p.x);
  };
  auto normal = [&](glm::vec2 n, float angle) {
    // Dividing by `flat`, where the position is multiplied, keeps the normal perpendicular to the
    // flattened surface. `flat` can't be 0.
    return glm::normalize(glm::vec3(std::cos(angle) * n.y, std::sin(angle) * n.y / flat, n.x));
  };
  const float step = glm::two_pi<float>() / float(sides);
  for (size_t i = 0; i < segments; ++i) {
    const glm::vec2 from = profile[i], to = profile[i + 1];
    const glm::vec2 fromNormal = normalTowards(i, i - 1), toNormal = normalTowards(i, i + 1);
    for (int k = 0; k < sides; ++k) {
      // Half a step puts the middle of a side on the x axis. Four sides have corners at 45, 135,
      // 225 and 315 degrees, so the square stands level.
      const float a = step * (float(k) + .5f), b = a + step;  // angles of this side
      const float normalA = facets ? a + step / 2 : a, normalB = facets ? normalA : b;
      // At radius 0, both points of an end coincide, so the tip of a cone gets one triangle per
      // side instead of two.
      if (to.y > 1e-6f)
        AddTriangle(material, {position(from, a), position(to, b), position(to, a)},
                    {normal(fromNormal, normalA), normal(toNormal, normalB), normal(toNormal, normalA)});
      if (from.y > 1e-6f)
        AddTriangle(material, {position(from, a), position(from, b), position(to, b)},
                    {normal(fromNormal, normalA), normal(fromNormal, normalB), normal(toNormal, normalB)});
    }
  }
}
}  // namespace engine
