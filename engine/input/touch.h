#pragma once
#include <cstdint>
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// A finger on the picture, whatever UI is below it. The UI itself uses pointer.h.
struct ScreenTouch {
  enum class Phase : uint8_t { Began, Moved, Stationary, Ended, Cancelled };
  int finger = 0;  // lowest free number
  Phase phase = Phase::Began;
  glm::vec2 start{0}, position{0};  // where it came down, and is now; pixels of the picture from its BOTTOM left
  glm::vec2 delta{0};               // since the last frame
};

struct Touches {
  static const std::vector<ScreenTouch>& All();  // in this frame, in the order in which they began
};

}  // namespace engine
