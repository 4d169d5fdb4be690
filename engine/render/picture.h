#pragma once
#include "engine/assets/asset.h"
#include "texture.h"

namespace engine {

// Where a picture's pixels lie on the graphics side: many share one texture. It lasts as long as anybody keeps it.
struct PicturePlace {
  std::shared_ptr<Texture> texture;
  glm::vec4 uv{0, 0, 1, 1};  // left, top, right, bottom
};

// A picture of the content, of shapes or of pixels. It is decoded when first drawn, at the size at which it is drawn.
struct Picture {
  static constexpr Content::Endings endings = {".svg", ".png"};
  static std::shared_ptr<Picture> Read(const File& file);

  glm::vec2 Size() const { return size; }  // as authored
  PicturePlace Drawn(glm::vec2 pixels);    // for a place of so many pixels

 private:
  glm::vec2 size{0};
  std::string name, bytes;
  std::vector<std::pair<glm::ivec2, PicturePlace>> places;  // by their size in pixels
};

}  // namespace engine
