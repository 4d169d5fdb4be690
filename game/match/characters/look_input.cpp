#include "game/match/characters/look_input.h"

#include <tuple>

#include "engine/core/screen.h"
#include "engine/input/gyroscope.h"
#include "engine/input/mouse.h"
#include "engine/input/touch.h"
#include "engine/ui/pointers.h"
#include "game/common/data/game_optione.h"
#include "game/common/scenes/util.h"
#include "game/match/controls/input_manager.h"

namespace {
// Degrees at speed 1.
constexpr float perMouseUnit = .17f;   // per unit of mouse movement
constexpr float perRadian = 72;        // per radian that the device turns
constexpr float minDeviceRate = .01f;  // radians per second; slower is noise

// Touches turn the view in the half of the screen without the joystick.
bool IsLookArea(glm::vec2 at) { return (at.x >= float(Screen::Size().x) / 2) == Stick::isLeft; }

// A thumb rolls a little when it taps a button, which must not shift the aim. But with the thumb on the fire button,
// players follow a target, so even the smallest movement counts.
bool IsTapping(int finger) {
  const Ref<Object> tapped = Pointers::TappedBy(finger);
  if (!tapped) return false;
  const Ref<ButtonInput> button = tapped->GetInAncestors<ButtonInput>();
  return !button || button->Key != KeyEvent::Fire;
}

// A finger keeps turning the view until it is lifted. But one that holds a button gives way to a free one, so that
// players can aim with the thumb while the index finger fires, and a resting one, such as the palm, to one that moves.
const ScreenTouch* FindTurningFinger() {
  using Phase = ScreenTouch::Phase;
  constexpr float restingMovement = .003f;  // per frame, in screen heights; a resting palm is never quite still
  const ScreenTouch* best = nullptr;
  std::tuple<bool, bool, bool> bestRank;
  for (const ScreenTouch& touch : Touches::All()) {
    const TouchUseFlag use = InputManager::IsFingerUsed(touch.finger);
    // The finger may have been lifted unnoticed while a panel was open, and a new one may have its id.
    const bool isTurning = use == TouchUseFlag::CAMERA && touch.phase != Phase::Began;
    const bool mayBegin = use != TouchUseFlag::JOYSTICK && touch.phase < Phase::Ended && IsLookArea(touch.start) &&
                          !IsTapping(touch.finger);
    if (!isTurning && !mayBegin) continue;
    const bool isFree = !Pointers::IsOnElement(touch.finger),
               isMoving = glm::length(touch.delta) > restingMovement * float(Screen::Size().y);
    const std::tuple rank(isFree && isMoving, isFree, isTurning);
    if (best && rank <= bestRank) continue;
    best = &touch;
    bestRank = rank;
  }
  return best;
}
}  // namespace

float LookInput::Speed() { return Game_Optione::CameraSensitivifyValue * 42 + 1; }
float LookInput::ScopedSpeed() { return Game_Optione::SniperScopeSensitivityValue * 2.1f + .1f; }

glm::vec2 LookInput::Take(float fieldShare, bool scoped, float speed) {
  if (Util::IsPC()) return ByMouse() * fieldShare * speed;
  return (ByFinger() * speed + ByDevice(scoped)) * fieldShare;
}
glm::vec2 LookInput::ByMouse() {
  const glm::vec2 moved = Mouse::IsLocked() ? Mouse::Axes() * Speed() * perMouseUnit : glm::vec2(0);
  return {-moved.y, moved.x};
}
glm::vec2 LookInput::ByFinger() {
  const ScreenTouch* turning = FindTurningFinger();
  const bool isDown = turning && turning->phase < ScreenTouch::Phase::Ended;
  InputManager::SetFingerUse(TouchUseFlag::CAMERA, isDown ? turning->finger : -1);
  if (!turning) return {0, 0};
  const glm::vec2 moved = turning->delta * Speed() * degreesPerScreenHeight / float(Screen::Size().y);
  return {-moved.y, moved.x};
}
glm::vec2 LookInput::ByDevice(bool scoped) {
  if (Game_Optione::GyroscopeValue != 1) return {0, 0};
  glm::vec2 rate(-Gyroscope::Rate());
  if (std::abs(rate.x) < minDeviceRate) rate.x = 0;
  if (std::abs(rate.y) < minDeviceRate) rate.y = 0;
  const float speed =
      scoped ? Game_Optione::SniperGyroscopeScopeSensitivityValue : Game_Optione::GyroscopeScopeSensitivityValue;
  return rate * (speed * 2.5f + .5f) * perRadian * float(Time::frame);
}
