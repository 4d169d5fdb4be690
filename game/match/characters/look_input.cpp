#include "game/match/characters/look_input.h"

#include <algorithm>

#include "engine/core/screen.h"
#include "engine/input/gyroscope.h"
#include "engine/input/mouse.h"
#include "engine/input/touch.h"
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
  using Phase = ScreenTouch::Phase;
  const auto& touches = Touches::All();
  // The finger may have been lifted unnoticed while a panel was open, and a new one may have its id.
  const auto isTurning = [](const ScreenTouch& touch) {
    return touch.phase != Phase::Began && InputManager::IsFingerUsed(touch.finger) == TouchUseFlag::CAMERA;
  };
  if (std::none_of(touches.begin(), touches.end(), isTurning)) InputManager::SetFingerUse(TouchUseFlag::CAMERA, -1);
  glm::vec2 moved{0};
  for (const ScreenTouch& touch : touches) {
    const TouchUseFlag use = InputManager::IsFingerUsed(touch.finger);
    if (touch.phase == Phase::Began) {
      if (use != TouchUseFlag::JOYSTICK && !InputManager::HasFinger(TouchUseFlag::CAMERA) && IsLookArea(touch.position))
        InputManager::SetFingerUse(TouchUseFlag::CAMERA, touch.finger);
    } else if (use == TouchUseFlag::CAMERA) {
      moved += touch.delta;
      if (touch.phase >= Phase::Ended) InputManager::SetFingerUse(use, -1);
    }
  }
  moved *= Speed() * degreesPerScreenHeight / float(Screen::Size().y);
  return {-moved.y, moved.x};
}
glm::vec2 LookInput::ByDevice(bool scoped) {
  if (Game_Optione::GyroscopeValue != 1) return {0, 0};
  const glm::vec2 rate(-Gyroscope::Rate());
  // A hand never turns the device about one axis alone.
  if (std::abs(rate.x) < minDeviceRate || std::abs(rate.y) < minDeviceRate) return {0, 0};
  const float speed =
      scoped ? Game_Optione::SniperGyroscopeScopeSensitivityValue : Game_Optione::GyroscopeScopeSensitivityValue;
  return rate * (speed * 2.5f + .5f) * perRadian * float(Time::frame);
}
