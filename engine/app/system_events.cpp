/*
 * Drains SDL's event queue and passes each event on to the engine: input goes to Devices, size and
 * full screen to Window, focus and pause to Application. Process takes the events from the queue
 * and Handle picks the receiver by type. On the way, the small functions above Handle turn
 * scancodes and buttons into Key values, and window positions into positions in the picture.
 */
#include "system_events.h"

#include <SDL2/SDL.h>

#include "engine/core/world.h"
#include "engine/input/devices.h"
#include "engine/render/gl/window.h"

namespace engine {
namespace {
using PointerPhase = PointerEvent::Phase;

// Goes by scancode, the place of a key on the keyboard, so W A S D lie in the same spot on any
// layout. Left and right Shift, Control and Alt each become one Key. What has no counterpart
// becomes Key::None, which Press drops.
Key KeyOf(SDL_Scancode code) {
  auto within = [code](SDL_Scancode first, SDL_Scancode last) { return code >= first && code <= last; };
  // Keeps the distance from the start of the range: F3 is two after SDL_SCANCODE_F1, so it becomes
  // Key::F1 + 2. This needs the letters, the digits 1 to 9 and F1 to F12 to be consecutive in Key,
  // in SDL's order.
  auto from = [code](Key key, SDL_Scancode first) { return Key(int(key) + int(code) - int(first)); };
  if (within(SDL_SCANCODE_A, SDL_SCANCODE_Z)) return from(Key::A, SDL_SCANCODE_A);
  if (within(SDL_SCANCODE_1, SDL_SCANCODE_9)) return from(Key::Digit1, SDL_SCANCODE_1);
  if (within(SDL_SCANCODE_F1, SDL_SCANCODE_F12)) return from(Key::F1, SDL_SCANCODE_F1);
  switch (code) {
    // Zero is on its own because SDL puts it after 9, not before 1.
    case SDL_SCANCODE_0:
      return Key::Digit0;
    case SDL_SCANCODE_ESCAPE:
    case SDL_SCANCODE_AC_BACK:
      return Key::Back;
    case SDL_SCANCODE_UP:
      return Key::Up;
    case SDL_SCANCODE_DOWN:
      return Key::Down;
    case SDL_SCANCODE_LEFT:
      return Key::Left;
    case SDL_SCANCODE_RIGHT:
      return Key::Right;
    case SDL_SCANCODE_HOME:
      return Key::Home;
    case SDL_SCANCODE_END:
      return Key::End;
    case SDL_SCANCODE_PAGEUP:
      return Key::PageUp;
    case SDL_SCANCODE_PAGEDOWN:
      return Key::PageDown;
    case SDL_SCANCODE_SPACE:
      return Key::Space;
    case SDL_SCANCODE_RETURN:
    case SDL_SCANCODE_KP_ENTER:
      return Key::Enter;
    case SDL_SCANCODE_TAB:
      return Key::Tab;
    case SDL_SCANCODE_BACKSPACE:
      return Key::Backspace;
    case SDL_SCANCODE_DELETE:
      return Key::Delete;
    case SDL_SCANCODE_LSHIFT:
    case SDL_SCANCODE_RSHIFT:
      return Key::Shift;
    case SDL_SCANCODE_LCTRL:
    case SDL_SCANCODE_RCTRL:
      return Key::Control;
    case SDL_SCANCODE_LALT:
    case SDL_SCANCODE_RALT:
      return Key::Alt;
    default:
      return Key::None;
  }
}
Key KeyOf(uint8_t mouseButton) {
  return mouseButton == SDL_BUTTON_LEFT     ? Key::MouseLeft
         : mouseButton == SDL_BUTTON_RIGHT  ? Key::MouseRight
         : mouseButton == SDL_BUTTON_MIDDLE ? Key::MouseMiddle
                                            : Key::None;
}
// All other keys go by their position. But in a text field, players press Ctrl+A where their keyboard has the A.
Key ShortcutOf(const SDL_KeyboardEvent& e) {
  // The keycode follows the layout: on a French keyboard the key labelled A has the scancode of Q
  // but the keycode SDLK_a, and so gives Key::A here. Key-up events give Key::None and go by
  // position.
  const SDL_Keycode letter = e.keysym.sym;
  const bool isShortcut = e.type == SDL_KEYDOWN && e.keysym.mod & KMOD_CTRL && SDL_IsTextInputActive();
  return isShortcut && letter >= SDLK_a && letter <= SDLK_z ? Key(int(Key::A) + letter - SDLK_a) : Key::None;
}
bool WantsFullScreen(const SDL_KeyboardEvent& e) {
  const bool altEnter = e.keysym.sym == SDLK_RETURN && e.keysym.mod & KMOD_ALT;
  // Repeats don't count, or holding the keys down would switch back and forth.
  return (altEnter || e.keysym.sym == SDLK_F11) && e.type == SDL_KEYDOWN && !e.repeat;
}
void Press(Key key, bool down, bool repeated = false) {
  if (key != Key::None) Devices::Press(key, down, repeated);
}
void Finger(const SDL_TouchFingerEvent& e, PointerPhase phase) {
  // SDL gives finger positions as fractions of the window: (0.5, 0.25) in a window of 1280 x 720
  // is the point (640, 180), which ToPicture then converts.
  Devices::Finger(e.fingerId, phase, Window::ToPicture(glm::vec2(e.x, e.y) * glm::vec2(Window::Size())));
}
// The sensor's axes belong to the device, on which the picture may be turned.
void Turn(const float* rate) {
  const float x = rate[0], y = rate[1], z = rate[2];
  // A turned picture swaps x and y and changes one sign: the rates (1, 2, 3) become (-2, 1, 3) in
  // landscape and (2, -1, 3) in flipped landscape. The z axis points out of the screen, so it
  // stays the same. An unknown orientation is treated like portrait.
  switch (SDL_GetDisplayOrientation(0)) {
    case SDL_ORIENTATION_LANDSCAPE:
      return Devices::Turn({-y, x, z});
    case SDL_ORIENTATION_LANDSCAPE_FLIPPED:
      return Devices::Turn({y, -x, z});
    case SDL_ORIENTATION_PORTRAIT_FLIPPED:
      return Devices::Turn({-x, -y, z});
    default:
      return Devices::Turn({x, y, z});
  }
}
void WindowChanged(uint8_t event) {
  switch (event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
    case SDL_WINDOWEVENT_EXPOSED:
      return Window::UpdateSize();
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return Application::focused(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // The key-up events of keys still held go to another window from now on, so without this
      // they would stay down.
      Devices::ReleaseAll();
      return Application::focused(false);
    case SDL_WINDOWEVENT_MINIMIZED:
      return Application::paused(true);
    case SDL_WINDOWEVENT_RESTORED:
      return Application::paused(false);
  }
}
void Handle(const SDL_Event& e) {
  switch (e.type) {
    case SDL_QUIT:
      return Application::Quit();
    case SDL_WINDOWEVENT:
      return WindowChanged(e.window.event);
    case SDL_APP_DIDENTERBACKGROUND:
      return Application::paused(true);
    case SDL_APP_WILLENTERFOREGROUND:
      return Application::paused(false);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      // Full screen and shortcuts come before the ordinary keys and return, so a single event
      // isn't handled twice.
      if (WantsFullScreen(e.key)) return Window::ToggleFullScreen();
      if (const Key shortcut = ShortcutOf(e.key); shortcut != Key::None) return Press(shortcut, true, true);
      return Press(KeyOf(e.key.keysym.scancode), e.type == SDL_KEYDOWN, e.key.repeat);
    // Typed text comes in addition to the key events, already composed by the system's keyboard
    // layout or input method.
    case SDL_TEXTINPUT:
      return Devices::Type(e.text.text);
    case SDL_MOUSEMOTION:
      Devices::MouseTo(Window::ToPicture({e.motion.x, e.motion.y}));
      // The position follows the mouse in any case, but relative motion counts only while a window
      // of this program has the keyboard focus.
      if (SDL_GetKeyboardFocus()) Devices::MouseBy({e.motion.xrel, e.motion.yrel});
      return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return Press(KeyOf(e.button.button), e.type == SDL_MOUSEBUTTONDOWN);
    case SDL_MOUSEWHEEL:
      return Devices::Wheel({e.wheel.preciseX, e.wheel.preciseY});
    case SDL_FINGERDOWN:
      return Finger(e.tfinger, PointerPhase::Down);
    case SDL_FINGERMOTION:
      return Finger(e.tfinger, PointerPhase::Move);
    case SDL_FINGERUP:
      return Finger(e.tfinger, PointerPhase::Up);
    case SDL_SENSORUPDATE:  // no sensor except the gyroscope is open
      return Turn(e.sensor.data);
  }
}
}  // namespace

void SystemEvents::Process() {
  // Without SDL's video part, as in a run without a window, there is nothing to poll.
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
  SDL_Event event;
  while (SDL_PollEvent(&event)) Faults::Guard("system event", [&] { Handle(event); });
}
}  // namespace engine
