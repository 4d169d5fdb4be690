#pragma once
#include <array>
#include <functional>
#include <map>

#include "bounds.h"
#include "engine/assets/asset.h"
#include "engine/render/gl/edition.h"
#include "engine/render/gl/mesh.h"

namespace engine {

// How much of a face the sun shines on, as far as what stands still leaves it.
enum class Sunlight : uint8_t { None, Some, Full };

// What is drawn of a mesh.
struct ModelTriangles {
  struct Chunk {        // a part that is left out when it is not in view
    glm::vec3 cell{0};  // its place in the grid, the same in each level
    Bounds bounds;
    uint32_t first = 0, count = 0;  // of indices
    glm::vec3 normal{0};            // of all its faces; none: they look all ways
    float plane = 0;                // the farthest back of them, along the normal

    bool LooksAway(glm::vec3 eye) const { return normal != glm::vec3(0) && glm::dot(normal, eye) < plane; }
  };
  std::vector<uint32_t> indices;
  std::vector<Chunk> chunks;
  std::vector<Sunlight> sunlight;  // on each chunk; none: it isn't known
};

// One level of detail of a model.
struct ModelMesh : ModelTriangles {
  std::vector<ModelVertex> vertices;
  std::vector<Sunlight> onFaces;  // of a map
  // The levels of a finished map have most vertices in common, and none of their own. Once the graphics have them they
  // take no memory here: they can be read again.
  std::shared_ptr<ModelMesh> common;
  std::function<std::vector<ModelVertex>()> readAgain;

  const ModelVertex& Corner(size_t i) const { return (common ? common->vertices : vertices)[indices[i]]; }
  const GraphicsMesh* Uploaded() const;  // when first drawn
  bool IsUploaded() const { return common ? common->IsUploaded() : uploaded && !edition.IsVoid(); }

 private:
  mutable std::shared_ptr<GraphicsMesh> uploaded;
  mutable GraphicsEdition edition;
};

class MapSight;
class MapShade;

// A thing made of simple solids, some of them on bones; docs/models.md says how it is written.
struct Model {
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Model> Read(const File& file);
  // All of them in one, which is drawn at once. They are made for the same skeleton; bones of one name are one.
  static std::shared_ptr<Model> Joined(const std::vector<std::shared_ptr<Model>>& parts);

  struct Bone {
    std::string name;
    int parent = -1;
    glm::mat4 rest{1};  // from the bone to the model, as authored
  };
  enum Level { Near, Middle, Far, Shadow, LevelCount };

  glm::vec3 At(const ModelVertex& v) const { return glm::vec3(v.at[0], v.at[1], v.at[2]) * unit; }  // metres

  std::vector<Bone> bones;  // the first is the model itself
  std::vector<int> worn;    // those that have solids: what a vertex calls 0, 1, ...
  std::array<ModelMesh, LevelCount> levels;
  ModelMesh tiny;                   // from farther still, of people and what they hold; none: as from afar
  float unit = 1;                   // of the vertices, in metres
  bool isLit = false;               // its corners know their light: in place of bone, team and the normal's last number
  std::shared_ptr<MapSight> sight;  // of a map; none: all of it may be seen from everywhere
  std::vector<glm::vec3> large;     // faces of a map that hide much, three corners each
  glm::vec3 sunlitFrom{0};          // towards the sun whose light on its faces is known
  std::shared_ptr<MapShade> shade;  // from that sun
  glm::vec3 centre{0};
  float radius = 0;
  std::vector<float> thick;  // of each worn bone: how far its solids reach from it
  float detailRadius = 0;    // of the whole to which it belongs: parts of a body become simpler together
};

}  // namespace engine
