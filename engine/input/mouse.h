#pragma once
#include <glm/glm.hpp>

namespace engine {

// Its buttons are keys.
struct Mouse {
  static glm::vec2 Position();  // pixels of the picture from its BOTTOM left
  static glm::vec2 Axes();      // how far it was moved in this frame, right and up; 1 is 20 pixels

  // Hidden and held in the window: it only turns the view then, and touches no screen.
  static void Lock(bool on);
  static bool IsLocked();
};

}  // namespace engine
