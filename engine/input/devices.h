#pragma once
#include <string>

#include "keys.h"
#include "pointer.h"

namespace engine {

// The kind of device that the player uses. Only affects input.
ENUM(DeviceKind, uint8_t, Desktop, Phone)

// Entry point of all input: from the window, the console and tests. It takes effect in the next frame, in the order of
// the calls. A key that is pressed and released at once takes two frames, so that the press isn't missed.
struct Devices {
  static DeviceKind Kind();
  static void SetKind(DeviceKind kind);  // on a phone, the mouse acts as a finger

  // Positions are pixels of the picture from its top left. `device` is any id that the finger keeps while it is down.
  static void Finger(int64_t device, PointerEvent::Phase phase, glm::vec2 at);
  static void MouseTo(glm::vec2 at);
  static void MouseBy(glm::vec2 pixels);  // right and down; also while the mouse is locked
  static void Wheel(glm::vec2 notches);
  static void Press(Key key, bool down, bool repeated = false);
  static void Type(const std::string& text);
  static void Turn(glm::vec3 rate);  // see Gyroscope::Rate
  static void ReleaseAll();          // releases everything, because later releases won't be reported

  static void Frame();    // call before each frame
  static bool HasMore();  // some input has to wait for the next frame
};

}  // namespace engine
