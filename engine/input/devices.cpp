/*
 * Turns input calls into state that stays constant during a frame. The calls on Devices only
 * append to a queue. Devices::Frame drops the results of the last frame and applies the queue in
 * order, until a change has to wait; that one and all behind it stay for the next frame. The other
 * classes read the resulting state. SDL is used only if its video part is running, so everything
 * else also works without a window.
 */
#include "devices.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <bitset>
#include <deque>

#include "engine/core/screen.h"
#include "gyroscope.h"
#include "mouse.h"
#include "touch.h"
#include "typing.h"

namespace engine {
namespace {
using PointerPhase = PointerEvent::Phase;
using KeySet = std::bitset<size_t(Key::Count)>;

constexpr int64_t mouseFinger = -1;  // device id of the mouse when it acts as a finger
constexpr float pixelsPerAxisUnit = 20;

// One queued call. Which fields count depends on the kind; the others keep their defaults.
struct Change {
  enum Kind : uint8_t { Finger, MouseTo, MouseBy, Wheel, Press, Type, Turn } kind;
  int64_t device = 0;
  PointerPhase phase = PointerPhase::Move;
  engine::Key key = Key::None;
  bool down = false, repeated = false;
  glm::vec3 value{0};
  std::string text;
};
struct Finger {
  int64_t device;
  bool isNew = true;  // went down or up in this frame
};

DeviceKind kind = DeviceKind::Desktop;
// Changes not yet applied, oldest first.
std::vector<Change> queue;
std::vector<ScreenTouch> touches;
std::vector<Finger> fingers;  // parallel to touches
std::vector<PointerEvent> pointers;
std::deque<TypedEvent> typed;
// held lasts until the release, while pressed and released are cleared each frame.
KeySet held, pressed, released;
glm::vec2 mouse{0}, mouseMoved{0};
glm::vec3 rate{0};
bool locked = false, typing = false, sensing = false;
std::string ownClipboard;  // used without a window system

// Flips between the top left and bottom left origin, and is its own inverse: at a height of 1080,
// 100 becomes 980 and 980 becomes 100.
glm::vec2 FromBottom(glm::vec2 at) { return {at.x, float(Screen::Size().y) - at.y}; }
bool IsMouse(Key key) { return key >= Key::MouseLeft && key <= Key::MouseMiddle; }
// While the player types, letters belong to the text, so only Back and the mouse buttons act as
// keys.
bool IsActive(Key key) { return !typing || key == Key::Back || IsMouse(key); }

// Gives the lowest number not in use: with 0 and 2 taken, 1. A finger that was lifted keeps its
// number until the next frame removes it.
int FreeFinger() {
  for (int number = 0;; ++number)
    if (std::none_of(touches.begin(), touches.end(), [&](const ScreenTouch& t) { return t.finger == number; }))
      return number;
}

// These functions return false if the change has to wait for the next frame.
bool MoveFinger(int64_t device, PointerPhase phase, glm::vec2 at) {
  auto finger = std::find_if(fingers.begin(), fingers.end(), [&](const Finger& f) { return f.device == device; });
  if (finger == fingers.end()) {
    // Moves and releases of an unknown finger are dropped. Returning true keeps them from blocking
    // the queue.
    if (phase != PointerPhase::Down) return true;
    touches.push_back({FreeFinger(), ScreenTouch::Phase::Began, FromBottom(at), FromBottom(at)});
    fingers.push_back({device});
    pointers.push_back({phase, touches.back().finger, at});
    return true;
  }
  ScreenTouch& touch = touches[size_t(finger - fingers.begin())];
  const bool ending = phase == PointerPhase::Up || phase == PointerPhase::Cancel,
             ended = touch.phase >= ScreenTouch::Phase::Ended;
  // A touch shows one phase per frame. A finger that just went down must be seen as Began before
  // it can end, and one that ended must be removed before its device can touch again.
  if (ended || (ending && finger->isNew)) return false;
  // Adds up the moves of a frame: 5 and then 7 pixels give 12.
  touch.delta += FromBottom(at) - touch.position;
  touch.position = FromBottom(at);
  // A finger that moves in its first frame remains Began, or its start would be missed.
  if (ending) touch.phase = phase == PointerPhase::Up ? ScreenTouch::Phase::Ended : ScreenTouch::Phase::Cancelled;
  else if (!finger->isNew) touch.phase = ScreenTouch::Phase::Moved;
  // A second Down of a finger that is already down counts as a move.
  pointers.push_back({ending ? phase : PointerPhase::Move, touch.finger, at});
  return true;
}
bool MoveKey(const Change& change) {
  const size_t key = size_t(change.key);
  // Repeats leave the key state alone and only reach the typed events below.
  if (!change.repeated) {
    if (held[key] == change.down) return true;
    // A key changes once per frame. If it goes down and up at once, the release waits, so one
    // frame has pressed and the next released.
    if (pressed[key] || released[key]) return false;
    held[key] = change.down;
    (change.down ? pressed : released)[key] = true;
  }
  if (IsMouse(change.key)) {
    // On a phone only the left button touches the picture. The others still change their key
    // state.
    if (kind == DeviceKind::Phone) return change.key != Key::MouseLeft || MoveFinger(mouseFinger, change.phase, mouse);
    if (change.key != Key::MouseLeft || (locked && change.down)) return true;
    // A press that began before the mouse was locked has to end, but without a click.
    pointers.push_back({locked ? PointerPhase::Cancel : change.phase, PointerEvent::mouse, mouse});
  } else if (change.down) {
    // Shift and Control are stored with the key, because the event may be read after they have
    // changed. As changes apply in order, these are their states at the time of the press.
    typed.push_back({"", change.key, held[size_t(Key::Shift)], held[size_t(Key::Control)]});
  }
  return true;
}
bool Apply(const Change& change) {
  switch (change.kind) {
    case Change::Finger:
      return MoveFinger(change.device, change.phase, change.value);
    case Change::Press:
      return MoveKey(change);
    case Change::MouseTo:
      mouse = change.value;
      // Without the button down there is no such finger, and MoveFinger ignores the move.
      if (kind == DeviceKind::Phone) return MoveFinger(mouseFinger, PointerPhase::Move, mouse);
      if (!locked) pointers.push_back({PointerPhase::Move, PointerEvent::mouse, mouse});
      return true;
    case Change::MouseBy:
      // Summed up, as several movements can arrive in one frame.
      mouseMoved += glm::vec2(change.value);
      return true;
    case Change::Wheel:
      pointers.push_back({PointerPhase::Wheel, PointerEvent::mouse, mouse, change.value});
      return true;
    case Change::Type:
      // With Thai or Cyrillic keys, Ctrl+C also types a letter, which would replace the text that was copied.
      if (!held[size_t(Key::Control)]) typed.push_back({change.text});
      return true;
    case Change::Turn:
      // Stays until the next Turn; Frame doesn't clear it.
      rate = change.value;
      return true;
  }
  return true;
}
}  // namespace

DeviceKind Devices::Kind() { return kind; }
void Devices::SetKind(DeviceKind to) { kind = to; }

void Devices::Finger(int64_t device, PointerPhase phase, glm::vec2 at) {
  queue.push_back({.kind = Change::Finger, .device = device, .phase = phase, .value = {at, 0}});
}
void Devices::MouseTo(glm::vec2 at) { queue.push_back({.kind = Change::MouseTo, .value = {at, 0}}); }
void Devices::MouseBy(glm::vec2 pixels) { queue.push_back({.kind = Change::MouseBy, .value = {pixels, 0}}); }
void Devices::Wheel(glm::vec2 notches) { queue.push_back({.kind = Change::Wheel, .value = {notches, 0}}); }
void Devices::Press(Key key, bool down, bool repeated) {
  // Only mouse buttons use the phase; for other keys, down is enough.
  const PointerPhase phase = down ? PointerPhase::Down : PointerPhase::Up;  // for the mouse
  queue.push_back({.kind = Change::Press, .phase = phase, .key = key, .down = down, .repeated = repeated});
}
void Devices::Type(const std::string& text) { queue.push_back({.kind = Change::Type, .text = text}); }
void Devices::Turn(glm::vec3 to) { queue.push_back({.kind = Change::Turn, .value = to}); }
void Devices::ReleaseAll() {
  // Copied because the calls below append to the queue.
  const std::vector<Change> waiting = queue;  // may contain more presses
  for (size_t i = 0; i < fingers.size(); ++i)
    Finger(fingers[i].device, PointerPhase::Cancel, FromBottom(touches[i].position));
  // Fingers whose press is still queued aren't in the list above. Their Cancel lands behind that
  // press and ends it.
  for (const Change& change : waiting)
    if (change.kind == Change::Finger && change.phase == PointerPhase::Down)
      Finger(change.device, PointerPhase::Cancel, change.value);
  // Uses Cancel rather than Up, so that letting go of the mouse button this way isn't a click.
  for (size_t key = 0; key < held.size(); ++key)  // no effect on those that aren't held by then
    queue.push_back({.kind = Change::Press, .phase = PointerPhase::Cancel, .key = Key(key)});
  Turn({});
}

void Devices::Frame() {
  // Goes backwards, so that erasing doesn't shift entries still to be visited. Both lists lose the
  // same index and stay parallel.
  for (size_t i = touches.size(); i-- > 0;) {
    if (touches[i].phase >= ScreenTouch::Phase::Ended) {
      touches.erase(touches.begin() + ptrdiff_t(i));
      fingers.erase(fingers.begin() + ptrdiff_t(i));
    } else {
      // Stationary unless a change applied below moves or ends it.
      touches[i].phase = ScreenTouch::Phase::Stationary;
      touches[i].delta = {};
      fingers[i].isNew = false;
    }
  }
  pointers.clear();
  typed.clear();
  pressed.reset();
  released.reset();
  mouseMoved = {};
  size_t applied = 0;
  while (applied < queue.size() && Apply(queue[applied])) ++applied;
  // Removes just what was applied. The change that has to wait is tried first in the next frame.
  queue.erase(queue.begin(), queue.begin() + ptrdiff_t(applied));
}
bool Devices::HasMore() { return !queue.empty(); }

const std::vector<PointerEvent>& PointerEvents::All() { return pointers; }
const std::vector<ScreenTouch>& Touches::All() { return touches; }

bool Keys::Pressed(Key key) { return pressed[size_t(key)] && IsActive(key); }
bool Keys::Held(Key key) { return held[size_t(key)] && IsActive(key); }
bool Keys::Released(Key key) { return released[size_t(key)] && IsActive(key); }

glm::vec2 Mouse::Position() { return FromBottom(mouse); }
// Screen y points down and the axis up, hence the sign: 40 pixels down give -2.
glm::vec2 Mouse::Axes() { return {mouseMoved.x / pixelsPerAxisUnit, -mouseMoved.y / pixelsPerAxisUnit}; }
void Mouse::Lock(bool on) {
  // Set even without a window, as the handling of pointer events depends on it.
  locked = on;
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
  SDL_Window* window = SDL_GetKeyboardFocus();  // null while the player uses another program, which needs the mouse
  const bool wasHidden = SDL_GetRelativeMouseMode();
  SDL_SetRelativeMouseMode(SDL_bool(on && window));
  // Centres the pointer only when relative mode really ends and the window has the focus.
  if (!wasHidden || on || !window) return;
  glm::ivec2 size;
  SDL_GetWindowSize(window, &size.x, &size.y);
  SDL_WarpMouseInWindow(window, size.x / 2, size.y / 2);  // turning the view has moved it to an edge
}
bool Mouse::IsLocked() { return locked; }

// Its measurements arrive as system events.
void Gyroscope::Enable(bool on) {
  static SDL_Sensor* sensor = nullptr;  // null if the device has none
  sensing = on;
  if (!on && sensor) SDL_SensorClose(std::exchange(sensor, nullptr));
  // Does nothing if a sensor is already open. SDL_InitSubSystem returns nonzero on failure.
  if (!on || sensor || !SDL_WasInit(SDL_INIT_VIDEO) || SDL_InitSubSystem(SDL_INIT_SENSOR)) return;
  // Takes the first gyroscope that opens; if one fails, the sensor stays null and the search goes
  // on.
  for (int i = 0; i < SDL_NumSensors() && !sensor; ++i)
    if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_GYRO) sensor = SDL_SensorOpen(i);
}
// The last measurement remains stored while off, so it is masked here.
glm::vec3 Gyroscope::Rate() { return sensing ? rate : glm::vec3(0); }

std::optional<TypedEvent> Typing::Next() {
  if (typed.empty()) return {};
  TypedEvent next = std::move(typed.front());
  typed.pop_front();
  return next;
}
void Typing::Begin() {
  // Also changes what Keys reports, through IsActive.
  typing = true;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StartTextInput();
}
void Typing::End() {
  typing = false;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
}

std::string Clipboard::Text() {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return ownClipboard;
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  // SDL hands over ownership of the text, so it is freed once copied.
  SDL_free(text);
  return copy;
}
void Clipboard::SetText(const std::string& text) {
  ownClipboard = text;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

}  // namespace engine
