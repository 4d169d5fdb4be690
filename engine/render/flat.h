#pragma once
#include <cstdint>
#include <glm/glm.hpp>
#include <memory>
#include <vector>

namespace engine {

// Pixels on the graphics side. Without graphics there are none, and everything else works as before.
class Texture {
 public:
  enum class Format { Colour, Grey };  // four bytes or one for each pixel
  static std::shared_ptr<Texture> Make(glm::ivec2 size, Format format, const void* pixels = nullptr);
  virtual ~Texture() = default;
  virtual void Update(glm::ivec2 at, glm::ivec2 size, const void* pixels) = 0;
  glm::ivec2 Size() const { return size; }

 protected:
  glm::ivec2 size{0};
};

// Flat things: screens, names over heads, marks on the map. Built once, drawn until they change.
struct FlatVertex {
  glm::vec3 at;  // in the canvas, or in the world
  glm::vec2 uv;
  glm::u8vec4 colour{255};
};
struct FlatRange {
  std::shared_ptr<Texture> texture;  // none: plain colour
  glm::vec4 clip{-1e9f, -1e9f, 1e9f, 1e9f};  // left, bottom, right, top in the canvas
  uint32_t first = 0, count = 0;  // of indices
};
struct FlatMesh {
  std::vector<FlatVertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<FlatRange> ranges;
  uint32_t version = 0;  // raise it when something changed: it is uploaded again then, and only then
};

}  // namespace engine
