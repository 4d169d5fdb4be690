#pragma once
#include <string>

#include "model.h"

namespace engine {

// What is seen of a map from where. The places in which players' eyes can be are boxes; of each is known which pieces
// of the map are seen from anywhere in it. That takes long to work out, so it is kept in a file of the content.
class MapSight {
 public:
  static constexpr glm::vec3 placeSide{2, 3, 2}, firstPlace{0, .1f, 0};  // storeys begin at their floors
  static glm::ivec3 PlaceOf(glm::vec3 eye) { return glm::floor((eye - firstPlace) / placeSide); }
  // A piece is what looks the same way in the same cubic metre, in all levels of detail.
  static uint64_t PieceOf(glm::vec3 a, glm::vec3 b, glm::vec3 c);

  // None when the file was made for another map.
  static std::shared_ptr<MapSight> Read(const Model& map, std::string_view file);
  // `seen` has for each place a mark for each triangle, of all levels of detail one after the other.
  static std::string Written(const Model& map, const std::vector<glm::ivec3>& places,
                             const std::vector<std::vector<char>>& seen);

  const std::vector<glm::ivec3>& Places() const { return places; }
  // What there is to draw for an eye: all of the map where nothing is known.
  const ModelTriangles& From(glm::vec3 eye, const Model& map, Model::Level level);

 private:
  struct Run {          // triangles of a piece that follow each other in a mesh
    uint32_t row, end;  // while it is read: the number of its piece
  };
  struct Pieces {
    std::array<std::vector<Run>, Model::Shadow> levels;
    std::vector<uint64_t> keys;  // as PieceOf tells them, by their numbers
    uint64_t print = 0;          // differs when the map does
    explicit Pieces(const Model& map);
  };
  struct View {
    glm::ivec3 place{INT32_MIN};
    std::array<ModelTriangles, Model::Shadow> levels;
  };
  explicit MapSight(Pieces p) : pieces(std::move(p)) {}
  void Look(View& view, size_t place, const Model& map);
  void PutLit(const ModelTriangles::Chunk& chunk, ModelTriangles& to);

  Pieces pieces;
  std::vector<glm::ivec3> places;
  std::vector<char> seen;    // rows of a bit for each place; pieces may share one
  std::array<View, 2> last;  // cameras stay in a place for many frames, all in one
  size_t oldest = 0;
  std::array<std::vector<uint32_t>, 3> lit;  // of the chunks that become one, by how the sun shines on them
};

}  // namespace engine
