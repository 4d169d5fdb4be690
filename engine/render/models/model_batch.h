#pragma once
#include "engine/render/gl/graphics.h"
#include "occlusion_buffer.h"
#include "renderer.h"

namespace engine {

// The view frustum of a camera or of the sun. Culls what is outside, and selects levels of detail.
class Frustum {
 public:
  // `pixels` is the height of a metre at a distance of one metre; 0 = for shadow maps. A free camera may be outside the
  // space for which visibility has been precomputed.
  Frustum(const glm::mat4& viewProjection, glm::vec3 eye, float pixels, bool isFree = false);

  bool Sees(const Bounds& bounds) const {
    for (const glm::vec4& plane : planes) {
      const glm::vec3 normal(plane);
      const float distance = glm::dot(normal, bounds.centre) + plane.w;
      if (distance < -glm::dot(glm::abs(normal), bounds.half)) return false;
    }
    return true;
  }
  float SizeOf(glm::vec3 centre, float radius) const {  // in pixels
    return radius * pixels / std::max(glm::distance(centre, eye), .01f);
  }
  Model::Level LevelOf(glm::vec3 centre, float radius) const {  // no more detail than is visible
    if (!pixels) return Model::Shadow;
    const float size = SizeOf(centre, radius);
    return size > 160 ? Model::Near : size > 75 ? Model::Middle : Model::Far;
  }
  const ModelMesh& MeshOf(const Model& model, glm::vec3 centre, float radius) const {
    const bool isTiny = pixels && !model.tiny.indices.empty() && SizeOf(centre, radius) < 42;
    return isTiny ? model.tiny : model.levels[LevelOf(centre, radius)];
  }
  glm::vec3 Eye() const { return eye; }
  bool IsFree() const { return isFree; }
  float Distance(glm::vec3 point) const { return glm::distance(point, eye); }

 private:
  glm::vec4 planes[6];  // normals point inwards; w: distance of the origin
  glm::vec3 eye;
  float pixels;
  bool isFree;
};

// Finds out which shadows can fall on something.
class ShadowFinder {
 public:
  void Begin(glm::vec3 towardsSun, const glm::mat4& sunViewProjection, bool hasShadows,
             const MapShade* shade = nullptr);
  void Add(const Bounds& moving);
  bool Knows(const Model& map) const { return hasShadows && map.sunDirection == sun; }
  bool Misses(const Bounds& bounds) const;  // fully in the shade of the map
  // normal: of all its triangles; 0 = they have different directions.
  Shadows ShadowsOn(const Bounds& bounds, glm::vec3 normal, Sunlight sunlight) const;

 private:
  glm::vec3 sun{0, 1, 0};
  bool hasShadows = false;
  const MapShade* shade = nullptr;  // valid for this frame
  glm::mat4 sunViewProjection{1};
  std::vector<Bounds> moving;  // in the sun's view
};

// Lets a camera skip things, or draw them more cheaply.
struct Culling {
  OcclusionBuffer occlusion;
  ShadowFinder sun;
};

// The data of all instances is a list of vectors, called rows; see DrawCall.
uint32_t BeginRows(std::vector<glm::vec4>& rows);  // starts the rows of a draw call; returns the first one
// Adds three rows that transform the vertices of a bone.
void PutBone(std::vector<glm::vec4>& rows, const glm::mat4& transform, float unit);

// Collects the models of a pass and turns them into few draw calls: copies of a mesh are drawn as instances of one
// call.
class ModelBatch {
 public:
  ModelBatch() {
    for (auto& chunks : visibleChunks) chunks.reserve(1000);  // no allocations while a player runs around
  }
  void Clear();
  // bounds: in the world. Returns false if the model is out of view or occluded.
  bool Add(const ModelRenderer& renderer, const Bounds& bounds, Paint paint, const Frustum& frustum,
           const Culling* culling = nullptr);
  void Finish();  // call after the last Add
  const std::vector<glm::vec4>& Instances() const { return rows; }
  const std::vector<uint32_t>& Selection() const { return selection; }
  void Draw(Paint first, Paint last) const;
  bool Has(Paint paint) const;
  bool LooksLike(const ModelBatch& other) const {
    return calls == other.calls && rows == other.rows && selection == other.selection;
  }

 private:
  struct Item {
    uint64_t sortKey;
    const ModelRenderer* renderer;
    glm::vec3 centre;
    const ModelMesh* mesh;
    uint32_t first, count;  // in indices
    Paint paint;
    bool mirrored;
    bool usesSelection = false;
    Shadows shadows = Shadows::All;
  };
  struct VisibleChunk {
    float distance;
    uint32_t first, count;  // in indices
  };
  enum class Order { ByMesh, NearFirst };
  static uint64_t SortKey(const Item& item, float distance, Order order);
  void AddChunks(Item item, Model::Level level, const glm::mat4& transform, const Frustum& frustum,
                 const Culling* culling);
  void AddSelection(Item item, const ModelTriangles& triangles, Shadows shadows);
  void Push(Item item, float distance, Order order);
  void AddInstance(const Item& item);
  std::vector<Item> items;
  std::vector<glm::vec4> rows;
  std::vector<uint32_t> selection;                                                // indices of the visible chunks
  std::array<std::vector<VisibleChunk>, size_t(Shadows::All) + 1> visibleChunks;  // of one mesh, by Shadows
  std::vector<DrawCall> calls;
};

}  // namespace engine
