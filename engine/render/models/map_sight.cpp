/*
 * Keeps which pieces of a map are seen from which place, and makes shorter lists of triangles to
 * draw from that. Written turns marks for triangles into a row of bits for each piece, and Read
 * restores them. Rows are known only by the numbers that Pieces gives out, so both must number the
 * same map in the same way, which the print checks. From then finds the place of an eye, and Look
 * copies what is seen from there into one of two cached views.
 */
#include "map_sight.h"

#include <algorithm>
#include <cstring>

#include "kept_map.h"
#include "numbering.h"

namespace engine {
namespace {
// Rounded up: 9 places need 2 bytes.
size_t BytesFor(size_t places) { return (places + 7) / 8; }

struct Head {
  uint64_t print = 0;
  uint64_t places = 0;
};
}  // namespace

uint64_t MapSight::PieceOf(glm::vec3 a, glm::vec3 b, glm::vec3 c) {
  constexpr float aside = .037f;  // few faces lie there, so rounding decides nothing
  // The shift makes coordinates from -32768 to 32767 fit into 16 bits without a sign: -1 becomes
  // 32767.
  const glm::ivec3 at = glm::ivec3(glm::floor((a + b + c) / 3.f + aside)) + (1 << 15);
  const glm::vec3 normal = glm::cross(b - a, c - a);
  const float length = glm::length(normal);
  // The signs give 0 to 7. Along an axis, the other two components are near zero and rounding
  // could flip their signs, so such faces get numbers of their own, from 8 to 13: straight up is 8
  // + 2 + 1 = 11.
  int way = int(normal.x > 0) + int(normal.y > 0) * 2 + int(normal.z > 0) * 4;
  for (int axis = 0; axis < 3; ++axis)
    if (std::abs(normal[axis]) > length * .9999f) way = 8 + axis * 2 + int(normal[axis] > 0);
  return uint64_t(uint16_t(at.x)) << 48 | uint64_t(uint16_t(at.z)) << 32 | uint64_t(uint16_t(at.y)) << 16 |
         uint64_t(way);
}

MapSight::Pieces::Pieces(const Model& map) {
  Numbering<uint64_t> all;
  print = 1469598103934665603ull + 1;  // add one when places are others
  for (size_t level = 0; level < Model::Shadow; ++level) {
    const ModelMesh& mesh = map.levels[level];
    auto at = [&](uint32_t i) { return map.At(mesh.vertices[mesh.indices[i]]); };
    for (const ModelTriangles::Chunk& chunk : mesh.chunks) {
      // No piece has this value, so each chunk begins a new run and no run crosses into the next
      // chunk. Look relies on that.
      uint64_t last = ~0ull;
      for (uint32_t i = chunk.first; i < chunk.first + chunk.count; i += 3) {
        const uint64_t piece = PieceOf(at(i), at(i + 1), at(i + 2));
        if (piece != last) {
          levels[level].push_back({all.Of(piece), i});
          print = (print ^ piece) * 1099511628211ull;
        }
        last = piece;
        levels[level].back().end = i + 3;
      }
    }
  }
  places = all.Take();
}

std::shared_ptr<MapSight> MapSight::Read(const Model& map, std::string_view file) {
  Head head;
  if (file.size() < sizeof head) return {};
  std::memcpy(&head, file.data(), sizeof head);
  file.remove_prefix(sizeof head);
  // Dividing the size, instead of multiplying the count, can't overflow when a damaged file claims
  // a huge number of places.
  if (head.places > file.size() / sizeof(glm::ivec3)) return {};
  std::shared_ptr<MapSight> out(new MapSight(Pieces(map)));
  if (head.print != out->pieces.print) return {};
  out->places.resize(head.places);
  const size_t bytes = head.places * sizeof(glm::ivec3);
  std::memcpy(out->places.data(), file.data(), bytes);
  file.remove_prefix(bytes);
  out->seen.resize(out->pieces.places.size() * BytesFor(head.places));
  if (!Unpack(file, out->seen)) return {};
  for (View& view : out->last)  // whoever walks from place to place shall cost no memory
    for (size_t level = 0; level < Model::Shadow; ++level) {
      view.levels[level].indices.reserve(map.levels[level].indices.size());
      // Look may split each chunk into three, one for each kind of sunlight.
      view.levels[level].chunks.reserve(map.levels[level].chunks.size() * 3);
      view.levels[level].sunlight.reserve(map.levels[level].chunks.size() * 3);
    }
  for (auto& those : out->lit) those.reserve(10000);
  return out;
}

std::string MapSight::Written(const Model& map, const std::vector<glm::ivec3>& places,
                              const std::vector<std::vector<char>>& seen) {
  const Pieces pieces(map);
  std::string bits(pieces.places.size() * BytesFor(places.size()), 0);
  for (size_t place = 0; place < places.size(); ++place) {
    // Moves on through the levels without a restart, whereas i begins again in each, so the marks
    // must be in the order of the indices.
    const char* mark = seen[place].data();
    for (const auto& level : pieces.levels) {
      uint32_t i = 0;
      for (const Run& run : level)
        for (; i < run.end; i += 3)
          if (*mark++) bits[run.piece * BytesFor(places.size()) + place / 8] |= char(1 << place % 8);
    }
  }
  const Head head{pieces.print, places.size()};
  std::string out(reinterpret_cast<const char*>(&head), sizeof head);
  out.append(reinterpret_cast<const char*>(places.data()), places.size() * sizeof(glm::ivec3));
  return out + Packed(bits);
}

const ModelTriangles& MapSight::From(glm::vec3 eye, const Model& map, Model::Level level) {
  const glm::ivec3 place = PlaceOf(eye);
  for (View& view : last)
    if (view.place == place) return view.levels[level];
  const auto found = std::find(places.begin(), places.end(), place);
  if (found == places.end()) return map.levels[level];
  // The views take turns, so a returned reference keeps its content until the second new place
  // after it is looked up.
  View& view = last[oldest++ % last.size()];
  view.place = place;
  Look(view, size_t(found - places.begin()), map);
  return view.levels[level];
}

void MapSight::Look(View& view, size_t place, const Model& map) {
  const size_t each = BytesFor(places.size());
  auto sees = [&](uint32_t piece) { return seen[piece * each + place / 8] >> (place % 8) & 1; };
  for (size_t level = 0; level < Model::Shadow; ++level) {
    const ModelMesh& mesh = map.levels[level];
    auto& [indices, chunks, sunlight] = view.levels[level];
    indices.clear();
    chunks.clear();
    sunlight.clear();
    const Run* run = pieces.levels[level].data();
    uint32_t at = 0;
    for (const ModelTriangles::Chunk& chunk : mesh.chunks) {
      for (auto& those : lit) those.clear();
      // A run begins where the one before it ended, so the chunks must follow each other in the
      // indices without gaps.
      for (; at < chunk.first + chunk.count; at = run++->end)
        if (sees(run->piece))
          for (uint32_t i = at; i < run->end; i += 3) {
            auto& to = lit[size_t(mesh.onFaces.empty() ? Sunlight::Some : mesh.onFaces[i / 3])];
            to.insert(to.end(), &mesh.indices[i], &mesh.indices[i] + 3);
          }
      for (size_t kind = 0; kind < lit.size(); ++kind) {
        if (lit[kind].empty()) continue;
        chunks.push_back(chunk);
        // The copy keeps the other values of the whole chunk, but its range must point into the
        // shortened indices.
        chunks.back().first = uint32_t(indices.size());
        chunks.back().count = uint32_t(lit[kind].size());
        sunlight.push_back(Sunlight(kind));
        indices.insert(indices.end(), lit[kind].begin(), lit[kind].end());
      }
    }
  }
}
}  // namespace engine
