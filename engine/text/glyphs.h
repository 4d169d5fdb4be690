#pragma once
#include <memory>

#include "engine/render/pictures/flat.h"
#include "face.h"

namespace engine {

// A texture atlas of all glyphs in use. It also contains a white spot for plain rectangles.
struct Glyphs {
  struct Entry {
    glm::vec2 from{0}, to{0};   // texture coordinates, 0 to 1
    glm::ivec2 size{0}, at{0};  // in pixels; at: top left corner relative to the pen, y up
  };
  // x: position of the pen. Glyphs are drawn at four positions within a pixel.
  static const Entry& Find(const Face& face, uint32_t glyph, float pixels, float x);
  static glm::vec2 White();
  static const std::shared_ptr<Texture>& Atlas();  // null without graphics
  static void Upload();                            // all new ones at once, because each upload stalls the driver
  static uint32_t Edition();  // increases when the texture has grown or was cleared, which invalidates all entries
};

}  // namespace engine
