#pragma once
#include <glm/glm.hpp>

namespace engine {

struct Gyroscope {
  static void Enable(bool on);
  // Radians per second about the axes of the picture: x to the right, y up, z towards the player. A positive x turns
  // the view up, a positive y left. 0 while the gyroscope is off or missing.
  static glm::vec3 Rate();
};

}  // namespace engine
