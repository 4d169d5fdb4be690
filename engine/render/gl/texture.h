#pragma once
#include <cstdint>
#include <glm/glm.hpp>
#include <memory>

#include "graphics_edition.h"

namespace engine {

// Pixels in graphics memory, top row first. Without graphics there are none, and everything else works as before.
class Texture {
 public:
  enum class Format { Colour, Grey };  // Colour: premultiplied, four bytes per pixel; Grey: alpha only
  static std::shared_ptr<Texture> Make(glm::ivec2 size, Format format, const void* pixels = nullptr);
  virtual ~Texture() = default;
  virtual void Update(glm::ivec2 at, glm::ivec2 size, const void* pixels) = 0;
  glm::ivec2 Size() const { return size; }

 protected:
  explicit Texture(glm::ivec2 s) : size(s) {}
  const glm::ivec2 size;
};

}  // namespace engine
