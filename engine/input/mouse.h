#pragma once
#include <glm/glm.hpp>

namespace engine {

// The mouse buttons are part of Keys.
struct Mouse {
  static glm::vec2 Position();  // pixels of the picture from its BOTTOM left
  static glm::vec2 Axes();      // movement in this frame, right and up; 1 = 20 pixels

  // Hides the mouse and keeps it in the window while the game has the focus. Meanwhile it only turns the view and
  // doesn't affect the UI. When unlocked, it appears at the centre.
  static void Lock(bool on);
  static bool IsLocked();
};

}  // namespace engine
