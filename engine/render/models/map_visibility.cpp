#include "map_visibility.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <map>

#include "numbering.h"
#include "packed_lists.h"

namespace engine {
namespace {
constexpr uint64_t block = 0xfffc'fffc'fffc'0000;  // part of a piece's key: its block of 4 x 4 x 4 metres
constexpr size_t minTriangles = 32;                // culling fewer costs more than drawing them
size_t BytesFor(size_t places) { return (places + 7) / 8; }

// The layout of the file, after the hash of the map.
struct Kept {
  std::vector<glm::ivec3> places;
  std::vector<uint32_t> rowOf;  // for each piece
  std::vector<char> rows;
  template <class F>
  void EachList(F& f) {
    f(places);
    f(rowOf);
    f(rows);
  }
};

struct Row {
  std::string bits;  // one for each place
  int triangles = 0;
};
int CountMissing(const Row& in, const Row& of) {
  int count = 0;
  for (size_t i = 0; i < of.bits.size(); ++i) count += std::popcount(uint8_t(of.bits[i] & ~in.bits[i]));
  return count;
}
// Neighbours that are visible from almost the same places share a row, which has the places of both. This draws 2% more
// triangles, and makes the file a third smaller.
uint32_t RowFor(const Row& piece, std::vector<Row>& rows, std::vector<uint32_t>& near) {
  const int seenFrom = CountMissing({std::string(piece.bits.size(), 0)}, piece);
  float minExtra = float(seenFrom) * .8f;  // additional triangles, summed over all places
  uint32_t best = ~0u;
  for (uint32_t i : near) {
    const int more = CountMissing(rows[i], piece) * rows[i].triangles + CountMissing(piece, rows[i]) * piece.triangles;
    if (float(more) > minExtra) continue;
    minExtra = float(more);
    best = i;
  }
  if (best == ~0u) {
    near.push_back(uint32_t(rows.size()));
    rows.push_back(piece);
    return near.back();
  }
  for (size_t i = 0; i < piece.bits.size(); ++i) rows[best].bits[i] |= piece.bits[i];
  rows[best].triangles += piece.triangles;
  return best;
}

ModelTriangles::Chunk Joined(ModelTriangles::Chunk one, const ModelTriangles::Chunk& other) {
  const Bounds &a = one.bounds, &b = other.bounds;
  one.bounds =
      Bounds::Between(glm::min(a.centre - a.half, b.centre - b.half), glm::max(a.centre + a.half, b.centre + b.half));
  one.plane = std::min(one.plane, other.plane);
  return one;
}
}  // namespace

uint64_t MapVisibility::PieceOf(glm::vec3 a, glm::vec3 b, glm::vec3 c) {
  constexpr float offset = .037f;  // few faces lie on these borders, so rounding errors don't matter
  const glm::ivec3 at = glm::ivec3(glm::floor((a + b + c) / 3.f + offset)) + (1 << 15);
  const glm::vec3 normal = glm::cross(b - a, c - a);
  const float length = glm::length(normal);
  int way = int(normal.x > 0) + int(normal.y > 0) * 2 + int(normal.z > 0) * 4;
  for (int axis = 0; axis < 3; ++axis)
    if (std::abs(normal[axis]) > length * .9999f) way = 8 + axis * 2 + int(normal[axis] > 0);
  return uint64_t(uint16_t(at.x)) << 48 | uint64_t(uint16_t(at.z)) << 32 | uint64_t(uint16_t(at.y)) << 16 |
         uint64_t(way);
}

MapVisibility::Pieces::Pieces(const Model& map) {
  Numbering<uint64_t> all;
  hash = 1469598103934665603ull + 1;  // increase the 1 when places change
  for (size_t level = 0; level < Model::Shadow; ++level) {
    const ModelMesh& mesh = map.levels[level];
    auto at = [&](uint32_t i) { return map.At(mesh.Corner(i)); };
    for (const ModelTriangles::Chunk& chunk : mesh.chunks) {
      uint64_t last = ~0ull;
      for (uint32_t i = chunk.first; i < chunk.first + chunk.count; i += 3) {
        const uint64_t piece = PieceOf(at(i), at(i + 1), at(i + 2));
        if (piece != last) {
          levels[level].push_back({all.Of(piece), i});
          hash = (hash ^ piece) * 1099511628211ull;
        }
        last = piece;
        levels[level].back().end = i + 3;
      }
    }
  }
  keys = all.Take();
}

std::shared_ptr<MapVisibility> MapVisibility::Read(const Model& map, std::string_view file) {
  uint64_t hash = 0;
  if (file.size() < sizeof hash) return {};
  std::memcpy(&hash, file.data(), sizeof hash);
  std::shared_ptr<MapVisibility> out(new MapVisibility(Pieces(map)));
  if (hash != out->pieces.hash) return {};
  Kept kept;
  ListReader reader(file.substr(sizeof hash));
  kept.EachList(reader);
  if (!reader.IsWhole() || kept.rowOf.size() != out->pieces.keys.size()) return {};
  const size_t rows = kept.rows.size() / std::max<size_t>(BytesFor(kept.places.size()), 1);
  if (std::any_of(kept.rowOf.begin(), kept.rowOf.end(), [&](uint32_t row) { return row >= rows; })) return {};
  for (auto& level : out->pieces.levels)
    for (Run& run : level) run.row = kept.rowOf[run.row];
  out->pieces.keys = std::vector<uint64_t>();  // assigning {} would keep the memory
  out->places = std::move(kept.places);
  out->seen = std::move(kept.rows);
  for (View& view : out->last)  // no allocations while a player walks from place to place
    for (size_t level = 0; level < Model::Shadow; ++level) {
      view.levels[level].indices.reserve(map.levels[level].indices.size());
      view.levels[level].chunks.reserve(map.levels[level].chunks.size() * 3);
      view.levels[level].sunlight.reserve(map.levels[level].chunks.size() * 3);
    }
  for (auto& those : out->lit) those.reserve(10000);
  return out;
}

std::string MapVisibility::Serialise(const Model& map, const std::vector<glm::ivec3>& places,
                                     const std::vector<std::vector<char>>& seen) {
  const Pieces pieces(map);
  std::vector<Row> all(pieces.keys.size(), {std::string(BytesFor(places.size()), 0)});
  size_t triangle = 0;
  for (const auto& level : pieces.levels) {
    uint32_t i = 0;
    for (const Run& run : level)
      for (; i < run.end; i += 3, ++triangle) {
        ++all[run.row].triangles;
        for (size_t place = 0; place < places.size(); ++place)
          if (seen[place][triangle]) all[run.row].bits[place / 8] |= char(1 << place % 8);
      }
  }
  Kept kept{.places = places};
  std::vector<Row> rows;
  std::map<uint64_t, std::vector<uint32_t>> near;
  for (size_t i = 0; i < all.size(); ++i) kept.rowOf.push_back(RowFor(all[i], rows, near[pieces.keys[i] & block]));
  for (const Row& row : rows) kept.rows.insert(kept.rows.end(), row.bits.begin(), row.bits.end());
  ListWriter writer;
  kept.EachList(writer);
  return std::string(reinterpret_cast<const char*>(&pieces.hash), sizeof pieces.hash) + writer.Packed();
}

const ModelTriangles& MapVisibility::From(glm::vec3 eye, const Model& map, Model::Level level) {
  const glm::ivec3 place = PlaceOf(eye);
  for (View& view : last)
    if (view.place == place) return view.levels[level];
  const auto found = std::find(places.begin(), places.end(), place);
  if (found == places.end()) return map.levels[level];
  View& view = last[oldest++ % last.size()];
  view.place = place;
  Look(view, size_t(found - places.begin()), map);
  return view.levels[level];
}

void MapVisibility::Look(View& view, size_t place, const Model& map) {
  const size_t rowSize = BytesFor(places.size());
  auto sees = [&](uint32_t row) { return seen[row * rowSize + place / 8] >> (place % 8) & 1; };
  for (size_t level = 0; level < Model::Shadow; ++level) {
    const ModelMesh& mesh = map.levels[level];
    auto& [indices, chunks, sunlight] = view.levels[level];
    indices.clear();
    chunks.clear();
    sunlight.clear();
    const Run* run = pieces.levels[level].data();
    uint32_t at = 0;
    ModelTriangles::Chunk joined;
    size_t count = 0;
    for (size_t c = 0; c < mesh.chunks.size(); ++c) {
      const ModelTriangles::Chunk& chunk = mesh.chunks[c];
      const size_t before = count;
      for (; at < chunk.first + chunk.count; at = run++->end)
        if (sees(run->row))
          for (uint32_t i = at; i < run->end; i += 3, ++count) {
            auto& to = lit[size_t(mesh.faceSunlight.empty() ? Sunlight::Some : mesh.faceSunlight[i / 3])];
            to.insert(to.end(), &mesh.indices[i], &mesh.indices[i] + 3);
          }
      if (!before) joined = chunk;
      else if (count > before) joined = Joined(joined, chunk);
      const auto* next = c + 1 < mesh.chunks.size() ? &mesh.chunks[c + 1] : nullptr;
      if (count < minTriangles && next && next->cell == chunk.cell && next->normal == chunk.normal) continue;
      count = 0;
      PutLit(joined, view.levels[level]);
    }
  }
}
void MapVisibility::PutLit(const ModelTriangles::Chunk& chunk, ModelTriangles& to) {
  for (size_t kind = 0; kind < lit.size(); ++kind) {
    if (lit[kind].empty()) continue;
    to.chunks.push_back(chunk);
    to.chunks.back().first = uint32_t(to.indices.size());
    to.chunks.back().count = uint32_t(lit[kind].size());
    to.sunlight.push_back(Sunlight(kind));
    to.indices.insert(to.indices.end(), lit[kind].begin(), lit[kind].end());
    lit[kind].clear();
  }
}
}  // namespace engine
