#pragma once
#include "event.h"

namespace engine {

// Events from the operating system, and the end of the program. Quit() ends the main loop after the current frame.
struct Application {
  static inline Event<bool> paused, focused;
  static void Quit() { isQuitting = true; }
  static bool IsQuitting() { return isQuitting; }

 private:
  friend struct World;
  static inline bool isQuitting = false;
};

}  // namespace engine
