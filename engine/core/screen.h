#pragma once
#include <glm/glm.hpp>

namespace engine {

// The picture that the player sees. Scenes are rendered at its size, and positions on it are in its pixels. UI is
// rendered at the full resolution of the device or window.
struct Screen {
  static glm::ivec2 Size();
  static void SetSize(glm::ivec2 size);  // applies at the end of the frame, or at once before the first scene

  static glm::ivec2 Pixels();                // the largest size of the picture's shape that fits the device
  static void SetDevice(glm::ivec2 pixels);  // 0 = same as the picture
  static float Density();                    // device pixels per pixel of the picture
};

}  // namespace engine
