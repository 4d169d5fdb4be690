#pragma once

namespace engine {

// Handles the system's events: keys, mouse and fingers, focus, and closing the window.
struct SystemEvents {
  static void Process();  // call before each frame
};

}  // namespace engine
