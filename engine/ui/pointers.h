#pragma once
#include "canvas.h"
#include "engine/input/pointer.h"

namespace engine {

// Takes what fingers and mouse do to the elements on the screen. Each finger is a pointer of its own; who got the
// "down" gets the "up", wherever the finger is by then.
struct Pointers {
  static void Frame();  // all events of this frame, and buttons that are held

  static Ref<Object> At(glm::vec2 pixel);  // the element that a press there would meet; from the top left
  static bool IsOnElement(int finger);     // came down on one, and is still down
};

}  // namespace engine
