#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// The top row first; colours are multiplied by their alpha.
struct Pixels {
  glm::ivec2 size{0};
  std::vector<glm::u8vec4> all;

  Pixels Smaller(glm::ivec2 to) const;  // each pixel is the mean of those that it covers
};

}  // namespace engine
