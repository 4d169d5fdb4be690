#pragma once
#include <cstdint>
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// What a finger or the mouse does on the picture. A mouse moves without being down, too.
struct PointerEvent {
  static constexpr int mouse = -1;
  enum class Phase : uint8_t { Down, Move, Up, Cancel, Wheel };
  Phase phase = Phase::Move;
  int finger = 0;
  glm::vec2 at{0};     // pixels of the picture from its top left
  glm::vec2 wheel{0};  // notches, right and up
};

struct PointerEvents {
  static const std::vector<PointerEvent>& All();  // of this frame, as they happened
};

}  // namespace engine
