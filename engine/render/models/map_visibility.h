#pragma once
#include <string>

#include "model.h"

namespace engine {

// Precomputed visibility of a map. The space where players' eyes can be is divided into view cells, and each has its
// potentially visible set: the pieces of the map that are visible from anywhere in it. A piece is all triangles with
// the same direction in the same cubic metre, at all levels of detail. Calculating this takes a long time, so the
// result is stored in a content file.
class MapVisibility {
 public:
  static constexpr glm::vec3 viewCellSize{2, 3, 2}, viewCellOrigin{0, .1f, 0};  // storeys begin at their floors
  static glm::ivec3 ViewCellOf(glm::vec3 eye) { return glm::floor((eye - viewCellOrigin) / viewCellSize); }

  // Returns null if the file was made for another map.
  static std::shared_ptr<MapVisibility> Read(const Model& map, std::string_view file);
  // `isVisible` has a flag for each triangle (all levels of detail, one after the other) for each view cell.
  static std::string Serialise(const Model& map, const std::vector<glm::ivec3>& viewCells,
                               const std::vector<std::vector<char>>& isVisible);

  const std::vector<glm::ivec3>& ViewCells() const { return viewCells; }
  // The triangles to draw from that position; the whole map if the position is in no view cell.
  const ModelTriangles& VisibleFrom(glm::vec3 eye, const Model& map, Model::Level level);

 private:
  struct Run {          // consecutive triangles of a piece in a mesh
    uint32_t row, end;  // row: index of the piece while reading
  };
  struct Pieces {
    std::array<std::vector<Run>, Model::Shadow> levels;
    std::vector<uint64_t> keys;  // results of PieceOf, by index
    uint64_t hash = 0;           // of the map
    explicit Pieces(const Model& map);
  };
  struct VisibleSet {
    glm::ivec3 viewCell{INT32_MIN};
    std::array<ModelTriangles, Model::Shadow> levels;
  };
  explicit MapVisibility(Pieces p) : pieces(std::move(p)) {}
  bool IsVisible(uint32_t row, size_t viewCell) const;
  void Collect(size_t viewCell, const ModelMesh& mesh, const std::vector<Run>& runs, ModelTriangles& out);
  void AppendBySunlight(const ModelTriangles::Chunk& chunk, ModelTriangles& out);

  Pieces pieces;
  std::vector<glm::ivec3> viewCells;
  std::vector<char> rows;             // a bit for each view cell; pieces may share a row
  std::array<VisibleSet, 2> visible;  // cached, because cameras stay in a view cell for many frames
  size_t oldest = 0;
  std::array<std::vector<uint32_t>, 3> bySunlight;  // indices of the chunk that is being collected
};

}  // namespace engine
