#pragma once
#include <glm/glm.hpp>

namespace engine {

struct Gyroscope {
  static void Enable(bool on);
  static glm::vec3 Rate();  // radians per second about the device's axes; 0 while it is off or missing
};

}  // namespace engine
