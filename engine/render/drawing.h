#pragma once

namespace engine {

// The frame's picture: what every live camera sees, the lowest first, and over it the screens. Once a frame, after all
// that changes it.
struct Drawing {
  static void Frame();
};

}  // namespace engine
