#include "map_visibility.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <map>

#include "numbering.h"
#include "packed_lists.h"

namespace engine {
namespace {
constexpr size_t minTriangles = 32;  // of a chunk; culling fewer costs more than drawing them

// The coordinates of a cubic metre and a direction, with 16 bits each.
uint64_t PieceOf(glm::vec3 a, glm::vec3 b, glm::vec3 c) {
  constexpr float offset = .037f;  // few triangles lie on these borders, so rounding errors don't matter
  const glm::ivec3 cube = glm::ivec3(glm::floor((a + b + c) / 3.f + offset)) + (1 << 15);
  const glm::vec3 normal = glm::cross(b - a, c - a);
  const float length = glm::length(normal);
  int direction = int(normal.x > 0) + int(normal.y > 0) * 2 + int(normal.z > 0) * 4;  // one of eight octants
  for (int axis = 0; axis < 3; ++axis)
    if (std::abs(normal[axis]) > length * .9999f) direction = 8 + axis * 2 + int(normal[axis] > 0);
  return uint64_t(uint16_t(cube.x)) << 48 | uint64_t(uint16_t(cube.z)) << 32 | uint64_t(uint16_t(cube.y)) << 16 |
         uint64_t(direction);
}
// The same for all pieces in a block of 4 x 4 x 4 metres.
uint64_t BlockOf(uint64_t piece) { return piece & 0xfffc'fffc'fffc'0000; }

// The layout of the file, after the hash of the map.
struct FileContents {
  std::vector<glm::ivec3> viewCells;
  std::vector<uint32_t> rowOf;  // for each piece
  std::vector<char> rows;
  template <class F>
  void EachList(F& f) {
    f(viewCells);
    f(rowOf);
    f(rows);
  }
};
size_t RowSize(size_t viewCells) { return (viewCells + 7) / 8; }  // in bytes

struct Row {
  std::string bits;  // one for each view cell
  int triangles = 0;
};
int CountBits(const Row& row) {
  int count = 0;
  for (char byte : row.bits) count += std::popcount(uint8_t(byte));
  return count;
}
int CountMissing(const Row& in, const Row& of) {
  int count = 0;
  for (size_t i = 0; i < of.bits.size(); ++i) count += std::popcount(uint8_t(of.bits[i] & ~in.bits[i]));
  return count;
}
// Neighbours that are visible from almost the same view cells share a row, which has the view cells of both. This draws
// 2% more triangles, and makes the file a third smaller.
uint32_t RowFor(const Row& piece, std::vector<Row>& rows, std::vector<uint32_t>& rowsNearby) {
  float minExtra = float(CountBits(piece)) * .8f;  // additional triangles, summed over all view cells
  uint32_t best = ~0u;
  for (uint32_t i : rowsNearby) {
    const int extra = CountMissing(rows[i], piece) * rows[i].triangles + CountMissing(piece, rows[i]) * piece.triangles;
    if (float(extra) > minExtra) continue;
    minExtra = float(extra);
    best = i;
  }
  if (best == ~0u) {
    rowsNearby.push_back(uint32_t(rows.size()));
    rows.push_back(piece);
    return rowsNearby.back();
  }
  for (size_t i = 0; i < piece.bits.size(); ++i) rows[best].bits[i] |= piece.bits[i];
  rows[best].triangles += piece.triangles;
  return best;
}

ModelTriangles::Chunk Joined(ModelTriangles::Chunk one, const ModelTriangles::Chunk& other) {
  Extent both;
  both.Add(one.bounds);
  both.Add(other.bounds);
  one.bounds = both.ToBounds();
  one.plane = std::min(one.plane, other.plane);
  return one;
}
}  // namespace

MapVisibility::Pieces::Pieces(const Model& map) {
  constexpr uint64_t version = 1;  // increase it when view cells change
  Numbering<uint64_t> numbers;
  hash = 1469598103934665603ull + version;  // FNV-1a, but over 64-bit values
  for (size_t level = 0; level < Model::Shadow; ++level) {
    const ModelMesh& mesh = map.levels[level];
    auto position = [&](uint32_t i) { return map.PositionOf(mesh.VertexAt(i)); };
    for (const ModelTriangles::Chunk& chunk : mesh.chunks) {
      uint64_t last = ~0ull;
      for (uint32_t i = chunk.first; i < chunk.first + chunk.count; i += 3) {
        const uint64_t piece = PieceOf(position(i), position(i + 1), position(i + 2));
        if (piece != last) {
          levels[level].push_back({numbers.Of(piece), i});
          hash = (hash ^ piece) * 1099511628211ull;
        }
        last = piece;
        levels[level].back().end = i + 3;
      }
    }
  }
  keys = numbers.Take();
}

// ---- file

std::shared_ptr<MapVisibility> MapVisibility::Read(const Model& map, std::string_view file) {
  uint64_t hash = 0;
  if (file.size() < sizeof hash) return {};
  std::memcpy(&hash, file.data(), sizeof hash);
  std::shared_ptr<MapVisibility> out(new MapVisibility(Pieces(map)));
  if (hash != out->pieces.hash) return {};
  FileContents contents;
  ListReader reader(file.substr(sizeof hash));
  contents.EachList(reader);
  if (!reader.IsWhole() || contents.rowOf.size() != out->pieces.keys.size()) return {};
  const size_t rowCount = contents.rows.size() / std::max<size_t>(RowSize(contents.viewCells.size()), 1);
  if (std::any_of(contents.rowOf.begin(), contents.rowOf.end(), [&](uint32_t row) { return row >= rowCount; }))
    return {};
  for (auto& level : out->pieces.levels)
    for (Run& run : level) run.row = contents.rowOf[run.row];
  out->pieces.keys = std::vector<uint64_t>();  // assigning {} would keep the memory
  out->viewCells = std::move(contents.viewCells);
  out->rows = std::move(contents.rows);
  for (VisibleSet& set : out->visible)  // no allocations while a player walks through the map
    for (size_t level = 0; level < Model::Shadow; ++level) {
      set.levels[level].indices.reserve(map.levels[level].indices.size());
      set.levels[level].chunks.reserve(map.levels[level].chunks.size() * 3);
      set.levels[level].sunlight.reserve(map.levels[level].chunks.size() * 3);
    }
  for (auto& indices : out->bySunlight) indices.reserve(10000);
  return out;
}

std::string MapVisibility::Serialise(const Model& map, const std::vector<glm::ivec3>& viewCells,
                                     const std::vector<std::vector<char>>& isVisible) {
  const Pieces pieces(map);
  std::vector<Row> rowOfPiece(pieces.keys.size(), {std::string(RowSize(viewCells.size()), 0)});
  size_t triangle = 0;
  for (const auto& level : pieces.levels) {
    uint32_t i = 0;
    for (const Run& run : level)
      for (; i < run.end; i += 3, ++triangle) {
        Row& row = rowOfPiece[run.row];
        ++row.triangles;
        for (size_t cell = 0; cell < viewCells.size(); ++cell)
          if (isVisible[cell][triangle]) row.bits[cell / 8] |= char(1 << cell % 8);
      }
  }
  FileContents contents{.viewCells = viewCells};
  std::vector<Row> rows;
  std::map<uint64_t, std::vector<uint32_t>> rowsOfBlock;
  for (size_t i = 0; i < rowOfPiece.size(); ++i)
    contents.rowOf.push_back(RowFor(rowOfPiece[i], rows, rowsOfBlock[BlockOf(pieces.keys[i])]));
  for (const Row& row : rows) contents.rows.insert(contents.rows.end(), row.bits.begin(), row.bits.end());
  ListWriter writer;
  contents.EachList(writer);
  return std::string(reinterpret_cast<const char*>(&pieces.hash), sizeof pieces.hash) + writer.Packed();
}

// ---- visible triangles

const ModelTriangles& MapVisibility::VisibleFrom(glm::vec3 eye, const Model& map, Model::Level level) {
  const glm::ivec3 viewCell = ViewCellOf(eye);
  for (VisibleSet& set : visible)
    if (set.viewCell == viewCell) return set.levels[level];
  const auto found = std::find(viewCells.begin(), viewCells.end(), viewCell);
  if (found == viewCells.end()) return map.levels[level];
  VisibleSet& set = visible[oldest++ % visible.size()];
  set.viewCell = viewCell;
  for (size_t i = 0; i < Model::Shadow; ++i)
    Collect(size_t(found - viewCells.begin()), map.levels[i], pieces.levels[i], set.levels[i]);
  return set.levels[level];
}

bool MapVisibility::IsVisible(uint32_t row, size_t viewCell) const {
  return rows[row * RowSize(viewCells.size()) + viewCell / 8] >> (viewCell % 8) & 1;
}

// Collects the visible triangles of each chunk. Small chunks are joined with the next one of the same cell and
// direction.
void MapVisibility::Collect(size_t viewCell, const ModelMesh& mesh, const std::vector<Run>& runs, ModelTriangles& out) {
  out.indices.clear();
  out.chunks.clear();
  out.sunlight.clear();
  const Run* run = runs.data();
  ModelTriangles::Chunk joined;
  size_t triangleCount = 0;  // in `joined`
  for (size_t c = 0; c < mesh.chunks.size(); ++c) {
    const ModelTriangles::Chunk& chunk = mesh.chunks[c];
    const size_t countBefore = triangleCount;
    for (uint32_t first = chunk.first; first < chunk.first + chunk.count; first = run++->end) {
      if (!IsVisible(run->row, viewCell)) continue;
      for (uint32_t i = first; i < run->end; i += 3, ++triangleCount) {
        const Sunlight sunlight = mesh.triangleSunlight.empty() ? Sunlight::Some : mesh.triangleSunlight[i / 3];
        auto& indices = bySunlight[size_t(sunlight)];
        indices.insert(indices.end(), &mesh.indices[i], &mesh.indices[i] + 3);
      }
    }
    if (!countBefore) joined = chunk;
    else if (triangleCount > countBefore) joined = Joined(joined, chunk);
    const auto* next = c + 1 < mesh.chunks.size() ? &mesh.chunks[c + 1] : nullptr;
    const bool canJoinNext = next && next->cell == chunk.cell && next->normal == chunk.normal;
    if (triangleCount < minTriangles && canJoinNext) continue;
    triangleCount = 0;
    AppendBySunlight(joined, out);
  }
}
// Each amount of sunlight gets its own chunk, because it is drawn with other shadows.
void MapVisibility::AppendBySunlight(const ModelTriangles::Chunk& chunk, ModelTriangles& out) {
  for (size_t sunlight = 0; sunlight < bySunlight.size(); ++sunlight) {
    std::vector<uint32_t>& indices = bySunlight[sunlight];
    if (indices.empty()) continue;
    out.chunks.push_back(chunk);
    out.chunks.back().first = uint32_t(out.indices.size());
    out.chunks.back().count = uint32_t(indices.size());
    out.sunlight.push_back(Sunlight(sunlight));
    out.indices.insert(out.indices.end(), indices.begin(), indices.end());
    indices.clear();
  }
}
}  // namespace engine
