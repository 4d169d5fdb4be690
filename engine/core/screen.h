#pragma once
#include <glm/glm.hpp>

namespace engine {

// The picture that the player sees. Scenes are drawn in its size, and places on it are measured in that; screens over
// them are drawn in all the pixels that the device or the window has.
struct Screen {
  static glm::ivec2 Size();
  static void SetSize(glm::ivec2 size);  // from the end of the frame on; before the first one, at once

  static glm::ivec2 Pixels();                // as many as the device has in the picture's shape
  static void SetDevice(glm::ivec2 pixels);  // 0: as many as the picture
  static float Density();                    // pixels for each of the picture's own
};

}  // namespace engine
