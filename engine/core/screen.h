#pragma once
#include <glm/glm.hpp>

namespace engine {

// The picture's size in pixels, whatever window or device shows it. A new size holds from the end of the frame on; before
// the first one, at once.
struct Screen {
  static glm::ivec2 Size();
  static void SetSize(glm::ivec2 size);
};

}  // namespace engine
