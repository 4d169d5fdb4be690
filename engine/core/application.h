#pragma once
#include "event.h"

namespace engine {

// What the system does to the program, and its end. Quitting ends the loop after this frame; who must still say goodbye
// listens.
struct Application {
  static inline Event<bool> paused, focused;
  static inline Event<> quitting;
  static void Quit() { isQuitting = true; }
  static bool IsQuitting() { return isQuitting; }

 private:
  friend struct World;
  static inline bool isQuitting = false;
};

}  // namespace engine
