#pragma once
#include <vector>

#include "engine/render/gl/texture.h"

namespace engine {
struct Camera;
class GraphicsMesh;

// Flat elements: screens, name labels, marks on the map. Their meshes are built once and drawn until they change.
struct FlatVertex {
  glm::vec3 position;       // in the canvas, or in the world
  glm::vec2 uv{0};          // 0 0 = top left of the texture
  glm::u8vec4 colour{255};  // not premultiplied
  float glow = 0;           // 1 = adds its light to what is behind

  bool operator==(const FlatVertex&) const = default;
};
struct FlatRange {
  std::shared_ptr<Texture> texture;  // null = plain colour
  uint32_t first = 0, count = 0;     // in indices, three for each triangle

  bool operator==(const FlatRange&) const = default;
};
struct FlatShape {
  std::vector<FlatVertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<FlatRange> ranges;
  bool hidesAll = false;  // covers the whole screen, so that no scene is visible behind it

  void Clear();
  bool operator==(const FlatShape&) const = default;
};
struct FlatMesh : FlatShape {
  uint32_t version = 0;  // increase it after a change, which uploads the mesh again

  mutable std::shared_ptr<GraphicsMesh> uploaded;
  mutable uint32_t uploadedVersion = 0;
  mutable GraphicsEdition edition;
};

// Adds a mesh to the picture of this frame. Has to be called in each frame before drawing, and the mesh must last until
// then. Higher orders are drawn on top, and later meshes on top of earlier ones of the same order.
struct Flat {
  static void AddOverlay(const FlatMesh& mesh, const glm::mat4& toScreen, int order = 0);  // to -1..1, x right, y up
  static void AddToScene(const FlatMesh& mesh, const glm::mat4& toWorld, const Camera& seenBy, int order = 0);
};

}  // namespace engine
