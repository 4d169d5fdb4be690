#pragma once
#include <cstdint>
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// Something that a finger or the mouse does on the picture. The mouse also moves without being pressed.
struct PointerEvent {
  static constexpr int mouse = -1;
  enum class Phase : uint8_t { Down, Move, Up, Cancel, Wheel };
  Phase phase = Phase::Move;
  int finger = 0;
  glm::vec2 at{0};     // pixels of the picture from its top left
  glm::vec2 wheel{0};  // notches, right and up
};

struct PointerEvents {
  static const std::vector<PointerEvent>& All();  // of this frame, in order
};

}  // namespace engine
