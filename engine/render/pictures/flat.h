#pragma once
#include <vector>

#include "engine/render/gl/texture.h"

namespace engine {
struct Camera;
class GraphicsMesh;

// Flat things: screens, names over heads, marks on the map. Built once, drawn until they change.
struct FlatVertex {
  glm::vec3 at;             // in the canvas, or in the world
  glm::vec2 uv{0};          // 0 0 is the texture's top left
  glm::u8vec4 colour{255};  // not multiplied by its alpha
  float glow = 0;           // 1: adds its light to what is behind

  bool operator==(const FlatVertex&) const = default;
};
struct FlatRange {
  std::shared_ptr<Texture> texture;  // none: plain colour
  uint32_t first = 0, count = 0;     // of indices, three for each triangle

  bool operator==(const FlatRange&) const = default;
};
struct FlatShape {
  std::vector<FlatVertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<FlatRange> ranges;
  bool hidesAll = false;  // over everything, nothing of the scenes is seen behind it

  void Clear();
  bool operator==(const FlatShape&) const = default;
};
struct FlatMesh : FlatShape {
  uint32_t version = 0;  // raise it when something changed: it is uploaded again then, and only then

  mutable std::shared_ptr<GraphicsMesh> uploaded;
  mutable uint32_t uploadedVersion = 0;
  mutable GraphicsEdition edition;
};

// Into this frame's picture: to be said in each frame, before the frame is drawn; the mesh must last until then.
// What is said later lies above; a higher order lies above a lower one.
struct Flat {
  static void OverAll(const FlatMesh& mesh, const glm::mat4& toPicture, int order = 0);  // to -1..1, x right, y up
  static void InWorld(const FlatMesh& mesh, const glm::mat4& toWorld, const Camera& seenBy, int order = 0);
};

}  // namespace engine
