#pragma once
#include <string>

#include "keys.h"
#include "pointer.h"

namespace engine {

// What the player holds: it decides input alone.
ENUM(DeviceKind, uint8_t, Desktop, Phone)

// Where all input comes in: from the window, the console and tests. It is seen from the next frame on, in the order in
// which it came. What goes down and up again at once takes two frames, so that nobody misses it.
struct Devices {
  static DeviceKind Kind();
  static void SetKind(DeviceKind kind);  // on a phone the mouse is a finger

  // Places are pixels of the picture from its top left.
  static void Finger(int64_t device, PointerEvent::Phase phase, glm::vec2 at);  // device: any number while it is down
  static void MouseTo(glm::vec2 at);
  static void MouseBy(glm::vec2 pixels);  // right and down; also while it is locked
  static void Wheel(glm::vec2 notches);
  static void Press(Key key, bool down, bool repeated = false);
  static void Type(const std::string& text);
  static void Turn(glm::vec3 rate);  // of the gyroscope
  static void LetGo();               // of everything: nobody tells us any more what goes up

  static void Frame();    // before each frame
  static bool HasMore();  // something waits for the frame after this one
};

}  // namespace engine
