/*
 * Merges keyboard, mouse and touch buttons into one state per key event. ButtonInput reports
 * touches through Press and Drop, which count the holders and note the frame of each change; the
 * GetKey functions combine this with the bound key. Separately, it remembers which finger moves
 * the character and which turns the view.
 */
#include "game/match/controls/input_manager.h"

#include "engine/input/mouse.h"
#include "game/common/scenes/util.h"

COMPONENT(InputManager, Component, KEY_EVENTS)
COMPONENT(ButtonInput, Component, Key)

namespace {
struct Pressed {
  int holders = 0;                      // number of touch buttons that hold it
  uint64_t downFrame = 0, upFrame = 0;  // frame numbers
};
// Has a slot for KeyEvent::None too, so a button without a key stays within bounds.
std::array<Pressed, size_t(KeyEvent::None) + 1> pressed;
int stick = -1, camera = -1;  // finger ids; -1 = none
int& FingerOf(TouchUseFlag use) { return use == TouchUseFlag::JOYSTICK ? stick : camera; }
}  // namespace

// On phones only touch buttons count. Mouse buttons belong to the UI while the cursor is visible.
Key InputManager::KeyOf(KeyEvent event) {
  if (!Util::IsPC()) return Key::None;
  const Key key = Instance()->keys[size_t(event)];
  const bool isMouse = key >= Key::MouseLeft && key <= Key::MouseMiddle;
  return isMouse && !Mouse::IsLocked() ? Key::None : key;
}
bool InputManager::GetKey(KeyEvent event) { return pressed[size_t(event)].holders > 0 || Keys::Held(KeyOf(event)); }
bool InputManager::GetKeyDown(KeyEvent event) {
  return pressed[size_t(event)].downFrame == Time::frameNumber || Keys::Pressed(KeyOf(event));
}
bool InputManager::GetKeyUp(KeyEvent event) {
  return pressed[size_t(event)].upFrame == Time::frameNumber || Keys::Released(KeyOf(event));
}
void InputManager::Press(KeyEvent event, bool down) {
  Pressed& p = pressed[size_t(event)];
  // A release without a holder is ignored, so the count can't fall below zero.
  if (!down && !p.holders) return;
  p.holders += down ? 1 : -1;
  // Only the first holder counts as going down. With two buttons on one key, the count runs 1, 2,
  // 1, 0, giving one down and one up event.
  if (down && p.holders == 1) p.downFrame = Time::frameNumber;
  if (!p.holders) p.upFrame = Time::frameNumber;
}

void InputManager::Drop(KeyEvent event) {
  Pressed& p = pressed[size_t(event)];
  // Clearing the down frame also cancels a press made earlier in this same frame.
  if (p.holders && !--p.holders) p.downFrame = 0;
}

TouchUseFlag InputManager::IsFingerUsed(int finger) {
  // An unused slot holds -1, so a finger id of -1 must not match it.
  if (finger >= 0 && finger == stick) return TouchUseFlag::JOYSTICK;
  return finger >= 0 && finger == camera ? TouchUseFlag::CAMERA : TouchUseFlag::NONE;
}
void InputManager::SetFingerUse(TouchUseFlag use, int finger) { FingerOf(use) = finger; }

void ButtonInput::Pointer(Act act, const EventArguments&) {
  if (act != Act::Drag) Hold(act == Act::Down);
}
void ButtonInput::Disabled() {
  if (std::exchange(isHeld, false)) InputManager::Drop(Key);
}
void ButtonInput::Hold(bool on) {
  // Only a real change is passed on. A second release would otherwise take away the hold of
  // another button on the same key.
  if (std::exchange(isHeld, on) != on) InputManager::Press(Key, on);
}
