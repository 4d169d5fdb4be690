#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// Top row first, premultiplied alpha.
struct Pixels {
  glm::ivec2 size{0};
  std::vector<glm::u8vec4> all;

  Pixels Downscaled(glm::ivec2 to) const;  // each pixel is the average of those that it covers
};

}  // namespace engine
