#pragma once
#include "canvas.h"
#include "engine/input/pointer.h"

namespace engine {

// Sends the events of fingers and mouse to the elements on the screen. Each finger is a pointer of its own, but only
// one at a time drags an element. The element that got "down" also gets "up", wherever the finger is by then.
struct Pointers {
  static void Frame();  // handles all events of this frame, and held buttons

  static Ref<Object> At(glm::vec2 pixel);  // the element that a press would hit; origin top left
  static bool IsOnElement(int finger);     // true while the finger is down, if it came down on an element
  static bool HasLostElement(int finger);  // likewise, but the element has disappeared since then
  // The element that the finger came down on, while it hasn't moved farther than a thumb rolls during a tap.
  static Ref<Object> TappedBy(int finger);
};

}  // namespace engine
