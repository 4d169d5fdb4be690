#pragma once
#include <string>

#include "model.h"

namespace engine {

// Precomputed visibility of a map. The space where players' eyes can be is divided into boxes ("places"). For each
// place it is known which pieces of the map are visible from anywhere in it. Calculating this takes a long time, so the
// result is stored in a content file.
class MapVisibility {
 public:
  static constexpr glm::vec3 placeSide{2, 3, 2}, firstPlace{0, .1f, 0};  // storeys begin at their floors
  static glm::ivec3 PlaceOf(glm::vec3 eye) { return glm::floor((eye - firstPlace) / placeSide); }
  // A piece is all faces with the same direction in the same cubic metre, at all levels of detail.
  static uint64_t PieceOf(glm::vec3 a, glm::vec3 b, glm::vec3 c);

  // Returns null if the file was made for another map.
  static std::shared_ptr<MapVisibility> Read(const Model& map, std::string_view file);
  // `seen` has a flag for each triangle (all levels of detail, one after the other) for each place.
  static std::string Serialise(const Model& map, const std::vector<glm::ivec3>& places,
                               const std::vector<std::vector<char>>& seen);

  const std::vector<glm::ivec3>& Places() const { return places; }
  // The triangles to draw from that position; the whole map if the position is unknown.
  const ModelTriangles& From(glm::vec3 eye, const Model& map, Model::Level level);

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
  struct View {
    glm::ivec3 place{INT32_MIN};
    std::array<ModelTriangles, Model::Shadow> levels;
  };
  explicit MapVisibility(Pieces p) : pieces(std::move(p)) {}
  void Look(View& view, size_t place, const Model& map);
  void PutLit(const ModelTriangles::Chunk& chunk, ModelTriangles& to);

  Pieces pieces;
  std::vector<glm::ivec3> places;
  std::vector<char> seen;    // rows with a bit for each place; pieces may share a row
  std::array<View, 2> last;  // cached, because cameras stay in a place for many frames
  size_t oldest = 0;
  std::array<std::vector<uint32_t>, 3> lit;  // indices of the chunks being merged, by Sunlight
};

}  // namespace engine
