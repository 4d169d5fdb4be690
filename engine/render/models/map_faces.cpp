/*
 * Turns the parts of a map into one list of triangles in world space and cuts them to suit cells
 * and lighting. FacesOf places the parts and decides which faces already have a cell; CutAtCells
 * splits the others and gives them theirs. Each cutting step reads the current corners, writes the
 * new ones to the spare list and swaps the two. Corners refer to surfaces by index, so cutting
 * leaves the surfaces alone, and three corners in a row stay one triangle with the same winding.
 */
#include "map_faces.h"

#include <algorithm>
#include <cmath>
#include <thread>

namespace engine {
using Corner = MapFaces::Corner;

void InParallel(size_t count, const std::function<void(size_t)>& work) {
  // The number of cores may be reported as 0, hence at least 1. With a count of 0, no thread
  // starts. Each thread takes every `threads`th index, so `work` runs at the same time for
  // different indices and mustn't write to anything they share.
  const size_t threads = std::min(count, std::clamp<size_t>(std::thread::hardware_concurrency(), 1, 8));
  std::vector<std::thread> all;
  for (size_t t = 0; t < threads; ++t)
    all.emplace_back([&, t] {
      for (size_t i = t; i < count; i += threads) work(i);
    });
  for (auto& t : all) t.join();
}

float MapNoise(glm::vec3 p) {
  const float s = std::sin(glm::dot(p, glm::vec3(12.9898f, 78.233f, 37.719f))) * 43758.5453f;
  return s - std::floor(s);
}

static float Clouded(glm::vec2 p) {  // noise with soft patches
  // Noise is looked up at whole coordinates and blended smoothly between them, so there are no
  // visible edges.
  const glm::vec2 i = glm::floor(p), f = glm::smoothstep(glm::vec2(0), glm::vec2(1), p - i);
  auto n = [&](float x, float y) { return MapNoise({i.x + x, 0, i.y + y}); };
  return glm::mix(glm::mix(n(0, 0), n(1, 0), f.x), glm::mix(n(0, 1), n(1, 1), f.x), f.y);
}
float GroundPatch(const Corner& c) {
  // Only faces that point almost straight up vary, from .93 to 1.07, in patches a little over 3 m
  // wide.
  return c.normal.y > .9f ? .93f + .14f * Clouded(glm::vec2(c.at.x, c.at.z) * .31f) : 1;
}

namespace {
constexpr float maxSmallRadius = 2.6f;  // metres

glm::i16vec2 CellAt(glm::vec3 p) { return glm::floor(glm::vec2(p.x, p.z) / mapCellSide); }
// Small parts are simplified even where large ones still have all their details.
Model::Level LevelFor(Model::Level joined, const Model& part, float size) {
  if (joined == Model::Shadow) return joined;
  if (part.radius * size > mapCellSide) return Model::Near;  // spans several cells, which have to fit together
  // Metres from the eye. 467 is the height of a metre at a distance of one metre, in pixels.
  constexpr float nearest[] = {3, 8, 29};
  // The size in pixels from the nearest distance at which the joined level is used. A detail
  // radius of .5 m at 3 m gives 78 pixels, which asks for Middle. Shadow has no entry in the table
  // and must have returned before.
  const float seen = std::min(part.detailRadius * size, 5.f) * 467 / nearest[joined];
  return std::max(joined, seen > 160 ? Model::Near : seen > 60 ? Model::Middle : Model::Far);
}
Corner Middle(const Corner& a, const Corner& b) {
  Corner m = a;
  m.at = (a.at + b.at) * .5f;
  // The light of `a` was for another position, so it must be found anew. Normal, surface and cell
  // stay those of `a`.
  m.light = MapFaces::unknown;
  return m;
}
const ModelMesh& MeshFor(const MapPart& part, Model::Level joined) {
  return part.model->levels[LevelFor(joined, *part.model, glm::length(glm::vec3(part.transform[0])))];
}

void Add(MapFaces& faces, const MapPart& part, const ModelMesh& mesh) {
  const auto& [model, transform, colour, team] = part;
  const size_t first = faces.corners.size();
  // The inverse transpose keeps normals perpendicular to their faces even if the scale differs
  // between axes.
  const glm::mat3 turn = glm::inverse(glm::transpose(glm::mat3(transform)));
  // Mirroring reverses the winding of triangles. Swapping two corners of each below turns them to
  // the front again.
  const bool mirrored = glm::determinant(glm::mat3(transform)) < 0;
  const float radius = model->radius * glm::length(glm::vec3(transform[0]));
  const float own = .965f + .07f * MapNoise(glm::vec3(transform[3]));  // slightly different for each part
  std::vector<Corner> placed;
  placed.reserve(mesh.vertices.size());
  for (const ModelVertex& v : mesh.vertices) {
    Corner& c = placed.emplace_back();
    c.at = transform * glm::vec4(model->At(v), 1);
    c.normal = glm::normalize(turn * glm::vec3(v.normal[0], v.normal[1], v.normal[2]));
    c.surface = uint32_t(faces.surfaces.size());
    const glm::vec3 painted = glm::vec3(v.colour[0], v.colour[1], v.colour[2]) / 255.f;
    faces.surfaces.push_back({.colour = (v.team & 1 ? team : painted) * colour * own,
                              .gloss = float(v.colour[3]) / 255,
                              .glows = bool(v.team & 2),
                              .translucent = bool(v.team & 4)});
  }
  for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
    for (size_t k : {size_t(0), size_t(mirrored ? 2 : 1), size_t(mirrored ? 1 : 2)})
      faces.corners.push_back(placed[mesh.indices[i + k]]);
  // Faces of medium parts, with a radius from 2.6 to 8 m, keep `none` as their cell, which tells
  // CutAtCells to split them. Smaller parts belong as a whole to the cell of their centre, and
  // each face of a larger one to the cell of its own centre.
  if (radius > maxSmallRadius && radius <= mapCellSide) return;
  const glm::i16vec2 whole = CellAt(transform * glm::vec4(model->centre, 1));
  for (size_t i = first; i < faces.corners.size(); i += 3) {
    Corner* c = &faces.corners[i];
    c[0].cell = c[1].cell = c[2].cell = radius > maxSmallRadius ? CellOf(c) : whole;
  }
}
}  // namespace

glm::i16vec2 CellOf(const Corner* c) {
  return c->cell.x == MapFaces::none ? CellAt((c[0].at + c[1].at + c[2].at) / 3.f) : c->cell;
}

MapFaces FacesOf(const std::vector<MapPart>& parts, Model::Level joined) {
  MapFaces faces;
  size_t corners = 0, surfaces = 0;
  for (const MapPart& part : parts) {
    corners += MeshFor(part, joined).indices.size();
    surfaces += MeshFor(part, joined).vertices.size();
  }
  faces.corners.reserve(corners);
  faces.surfaces.reserve(surfaces);
  for (const MapPart& part : parts) Add(faces, part, MeshFor(part, joined));
  return faces;
}

void Remove(MapFaces& faces, std::string_view marked) {
  std::vector<Corner>& c = faces.corners;
  size_t kept = 0;
  // Corners move forward within the same list, which works because `kept` never gets ahead of `i`.
  for (size_t i = 0; i < c.size(); ++i)
    if (!marked[i / 3]) c[kept++] = c[i];
  c.resize(kept);
}

void CutAtCells(MapFaces& faces) {
  // Metres that a face may extend into the next cell. Cutting that off would leave strips as long as the face but too
  // narrow to be lit evenly: they look like slits.
  constexpr float overhang = .1f;
  std::vector<Corner>& out = faces.Next();
  std::vector<Corner> waiting;
  while (!faces.corners.empty() || !waiting.empty()) {
    // Pieces of a split face are finished before the next face is taken. Both lists are emptied
    // from the end, so the order of faces changes.
    std::vector<Corner>& from = waiting.empty() ? faces.corners : waiting;
    Corner t[3];
    std::copy(from.end() - 3, from.end(), t);
    from.resize(from.size() - 3);
    bool whole = true;
    for (int axis : {0, 2}) {
      if (t[0].cell.x != MapFaces::none) break;
      const float min = std::min({t[0].at[axis], t[1].at[axis], t[2].at[axis]}),
                  max = std::max({t[0].at[axis], t[1].at[axis], t[2].at[axis]});
      // The first border more than the overhang beyond the lowest corner. A face from 5 to 10 m is
      // split at 8, but one from 7.95 to 10 m gets 16 as its border and stays whole.
      const float border = std::floor((min + overhang) / mapCellSide + 1) * mapCellSide;
      if (max - border < overhang || max - min < .3f) continue;
      // One corner is alone on its side of the border.
      auto beyond = [&](int i) { return t[i].at[axis] > border; };
      const int alone = beyond(0) == beyond(1) ? 2 : beyond(0) == beyond(2) ? 1 : 0;
      const Corner &a = t[alone], &b = t[(alone + 1) % 3], &c = t[(alone + 2) % 3];
      auto at = [&](const Corner& to) {
        // The border lies strictly between the lowest and highest corner, so `a` and the other two
        // are on different sides and the divisor isn't 0.
        const float part = (border - a.at[axis]) / (to.at[axis] - a.at[axis]);
        Corner m = a;
        m.at = glm::mix(a.at, to.at, part);
        // Interpolation may miss the border by a rounding error, which would leave a gap between
        // cells.
        m.at[axis] = border;
        m.normal = a.normal == to.normal ? a.normal : glm::normalize(glm::mix(a.normal, to.normal, part));
        return m;
      };
      const Corner ab = at(b), ac = at(c);
      // One triangle on the side of `a`, two on the other. They are tested again, since they may
      // cross further borders or one along the other axis.
      waiting.insert(waiting.end(), {a, ab, ac, ab, b, c, ab, c, ac});
      whole = false;
      break;
    }
    if (!whole) continue;
    t[0].cell = t[1].cell = t[2].cell = CellOf(t);
    out.insert(out.end(), t, t + 3);
  }
  faces.UseNext();
}

void CutEvenly(MapFaces& faces) {
  // Each round halves the longest edge of every face that still has one of 2.5 m or more, so a
  // face ends up as at most 32.
  for (int round = 0; round < 5; ++round) {
    const std::vector<Corner>& t = faces.corners;
    std::vector<Corner>& out = faces.Next();
    for (size_t i = 0; i < t.size(); i += 3) {
      size_t k = 0;
      float longest = 0;
      for (size_t e = 0; e < 3; ++e)
        if (const float l = glm::distance(t[i + e].at, t[i + (e + 1) % 3].at); l > longest) {
          longest = l;
          k = e;
        }
      const Corner a = t[i + k], b = t[i + (k + 1) % 3], c = t[i + (k + 2) % 3], m = Middle(a, b);
      if (longest < 2.5f) out.insert(out.end(), {a, b, c});
      else out.insert(out.end(), {a, m, c, m, b, c});
    }
    faces.UseNext();
  }
}

bool IsFlat(const Corner* c) {
  const glm::vec3 a = c[0].at, b = c[1].at, d = c[2].at;
  const float longest = std::max({glm::distance(a, b), glm::distance(b, d), glm::distance(d, a)});
  // The length of the cross product is the longest edge times the height above it, so this asks
  // for a height of more than .22 m.
  return c[0].normal == c[1].normal && c[0].normal == c[2].normal &&
         glm::length(glm::cross(b - a, d - a)) > .22f * longest;
}

void PutCut(std::vector<Corner>& out, const Corner* c, const bool (&cut)[3], const Corner (&m)[3]) {
  const int count = cut[0] + cut[1] + cut[2];
  if (count == 3) {
    out.insert(out.end(), {c[0], m[0], m[2], m[0], c[1], m[1], m[2], m[1], c[2], m[0], m[1], m[2]});
  } else if (count == 2) {
    // If edge 1 is the whole one, k is 2: q is corner 0, between the split edges 2 and 0. It is
    // cut off, and the remaining quadrilateral is divided from p to qr.
    const int k = !cut[0] ? 1 : !cut[1] ? 2 : 0;  // edges k and k + 1 are split
    const Corner &p = c[k], &q = c[(k + 1) % 3], &r = c[(k + 2) % 3], &pq = m[k], &qr = m[(k + 1) % 3];
    out.insert(out.end(), {pq, q, qr, p, pq, qr, p, qr, r});
  } else if (count == 1) {
    const int k = cut[0] ? 0 : cut[1] ? 1 : 2;
    out.insert(out.end(), {c[k], m[k], c[(k + 2) % 3], m[k], c[(k + 1) % 3], c[(k + 2) % 3]});
  } else {
    out.insert(out.end(), c, c + 3);
  }
}

namespace {
void PutWithShortEdges(std::vector<Corner>& out, const Corner* c, float max, int rounds) {
  bool cut[3] = {};
  // Three rounds at most, which leave an eighth of an original edge. Pieces that have become too
  // narrow to count as flat aren't split any more.
  if (rounds && IsFlat(c))
    for (int k = 0; k < 3; ++k) cut[k] = glm::distance(c[k].at, c[(k + 1) % 3].at) > max;
  if (!cut[0] && !cut[1] && !cut[2]) return void(out.insert(out.end(), c, c + 3));
  Corner m[3];
  for (int k = 0; k < 3; ++k) m[k] = Middle(c[k], c[(k + 1) % 3]);
  std::vector<Corner> parts;
  PutCut(parts, c, cut, m);
  for (size_t i = 0; i < parts.size(); i += 3) PutWithShortEdges(out, &parts[i], max, rounds - 1);
}
}  // namespace

void CutLongEdges(MapFaces& faces, float max) {
  std::vector<Corner>& out = faces.Next();
  for (size_t i = 0; i < faces.corners.size(); i += 3) PutWithShortEdges(out, &faces.corners[i], max, 3);
  faces.UseNext();
}

std::vector<glm::vec3> LargeFaces(const MapFaces& faces) {
  constexpr float minArea = 2;  // square metres
  std::vector<glm::vec3> out;
  for (size_t i = 0; i < faces.corners.size(); i += 3) {
    const Corner* c = &faces.corners[i];
    // The cross product is twice the area of the triangle, so the limit is doubled, too.
    if (glm::length(glm::cross(c[1].at - c[0].at, c[2].at - c[0].at)) > minArea * 2)
      out.insert(out.end(), {c[0].at, c[1].at, c[2].at});
  }
  return out;
}
}  // namespace engine
