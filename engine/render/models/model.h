#pragma once
#include <array>
#include <functional>
#include <map>

#include "bounds.h"
#include "engine/assets/asset.h"
#include "engine/render/gl/graphics_edition.h"
#include "engine/render/gl/mesh.h"

namespace engine {

// How much sunlight reaches a triangle, considering only shadows of things that stand still.
enum class Sunlight : uint8_t { None, Some, Full };

// The triangles of a mesh that are drawn.
struct ModelTriangles {
  struct Chunk {        // the smallest part that can be culled
    glm::vec3 cell{0};  // centre of its grid cell, the same at each level
    Bounds bounds;
    uint32_t first = 0, count = 0;  // in indices
    glm::vec3 normal{0};            // of all its triangles; 0 = they have different directions
    float plane = 0;                // position of the rearmost triangle along the normal

    // Back-face culling of the whole chunk.
    bool LooksAway(glm::vec3 eye) const { return normal != glm::vec3(0) && glm::dot(normal, eye) < plane; }
  };
  std::vector<uint32_t> indices;
  std::vector<Chunk> chunks;
  std::vector<Sunlight> sunlight;  // on each chunk; empty if unknown
};

// One level of detail of a model.
struct ModelMesh : ModelTriangles {
  std::vector<ModelVertex> vertices;
  std::vector<Sunlight> triangleSunlight;  // for each triangle of a map
  // The levels of a finished map share most vertices and have none of their own. After the upload they are freed here,
  // and reload loads them when needed.
  std::shared_ptr<ModelMesh> shared;
  std::function<std::vector<ModelVertex>()> reload;

  // The vertex for the index at that position. Every three of them form a triangle.
  const ModelVertex& VertexAt(size_t i) const { return (shared ? shared->vertices : vertices)[indices[i]]; }
  const GraphicsMesh* Uploaded() const;  // uploads it on first use
  bool IsUploaded() const { return shared ? shared->IsUploaded() : uploaded && !edition.IsOutdated(); }

 private:
  mutable std::shared_ptr<GraphicsMesh> uploaded;
  mutable GraphicsEdition edition;
};

class MapVisibility;
class MapShade;

// A model made of simple solids, some of them attached to bones. See docs/models.md for the format.
struct Model {
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Model> Read(const File& file);
  // Joins models for the same skeleton into one, which is drawn at once. Bones with the same name are merged.
  static std::shared_ptr<Model> Joined(const std::vector<std::shared_ptr<Model>>& parts);

  struct Bone {
    std::string name;
    int parent = -1;
    glm::mat4 rest{1};  // from the bone to the model, as authored
  };
  enum Level { Near, Middle, Far, Shadow, LevelCount };

  glm::vec3 PositionOf(const ModelVertex& v) const {  // in metres, relative to its bone
    return glm::vec3(v.position[0], v.position[1], v.position[2]) * unit;
  }

  std::vector<Bone> bones;     // the first is the model itself
  std::vector<int> usedBones;  // bones that have solids; ModelVertex::bone is an index in this list
  std::array<ModelMesh, LevelCount> levels;
  ModelMesh tiny;              // for characters and what they hold, at even greater distances; empty = same as Far
  float unit = 1;              // of vertex positions, in metres
  bool hasBakedLight = false;  // vertices contain baked light instead of bone, flags and normal[3]
  std::shared_ptr<MapVisibility> visibility;  // of a map; null = everything may be visible from everywhere
  std::vector<glm::vec3> occluders;           // of a map, three positions each
  glm::vec3 sunDirection{0};                  // for which the sunlight was calculated
  std::shared_ptr<MapShade> shade;            // for that sun
  glm::vec3 centre{0};
  float radius = 0;
  std::vector<float> boneRadii;  // distance that the solids of each used bone reach from it
  float detailRadius = 0;        // radius for the level of detail; the same for all parts of a character
};

}  // namespace engine
