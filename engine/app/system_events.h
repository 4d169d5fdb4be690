#pragma once

namespace engine {

// What the system tells: keys, mouse and fingers, that the window was left, that the program shall end.
struct SystemEvents {
  static void Take();  // once before each frame
};

}  // namespace engine
