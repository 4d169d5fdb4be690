#pragma once
#include <memory>

#include "engine/render/pictures/flat.h"
#include "face.h"

namespace engine {

// The pictures of all letters in use, in one texture, which also holds a white spot for plain rectangles.
struct Glyphs {
  struct Entry {
    glm::vec2 from{0}, to{0};   // in the texture, parts of it
    glm::ivec2 size{0}, at{0};  // in pixels; of the upper left corner, from the pen, y up
  };
  // x: where the pen stands; letters are drawn for quarters of a pixel.
  static const Entry& Find(const Face& face, uint32_t glyph, float pixels, float x);
  static glm::vec2 White();
  static const std::shared_ptr<Texture>& Atlas();  // none without graphics
  static void Upload();                            // all new ones at once: each upload makes the driver wait
  static uint32_t Edition();  // rises when the texture grew, or was full and began anew: all places are void then
};

}  // namespace engine
