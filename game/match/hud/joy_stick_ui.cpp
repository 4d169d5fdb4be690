#include "game/match/hud/joy_stick_ui.h"

#include <algorithm>

#include "engine/core/screen.h"
#include "engine/input/touch.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointers.h"
#include "game/common/data/game_optione.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/camera/observer_move.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_move.h"
#include "game/match/controls/input_manager.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/hud/unstretched.h"

struct TextUI;

COMPONENT(KeyStickUI, Component, background, pointer)
COMPONENT(JoyStickUI, Component, background, pointer)

constexpr float deadZone = .037f;  // share of the screen's height: dead zone for a resting thumb
constexpr int fixedMode = 1;

void KeyStickUI::Frame() {
  constexpr float radius = 70;
  const Ref<Character>& me = Character::MyPlayer;
  const glm::vec3 direction = !me                 ? glm::vec3(0)
                              : me->_observerMove ? me->_observerMove->m_currentDir
                                                  : me->Move->m_currentDir;
  Show(background, direction != glm::vec3(0));
  pointer->SetAnchoredPosition(glm::vec2(direction.x, direction.z) * radius);
}

void JoyStickUI::Created() { Stick::isLeft = true; }
void JoyStickUI::Started() {
  if (background) restPosition = background->AnchoredPosition();
}

// Hidden until the respawn, but still working, so that a thumb that already pulls it moves the character at once.
void JoyStickUI::Frame() {
  const Ref<Character>& me = Character::MyPlayer;
  const bool isVisible = !me || me->isObserver || me->Status.IsAlive();
  Show(background, isVisible);
  Show(pointer, isVisible);
  FollowFinger();
  if (UIManager::IsOpen<TextUI>()) Stick::Direction = {};  // nobody runs on while reading a message
}
void JoyStickUI::FollowFinger() {
  const ScreenTouch* best = nullptr;
  Claim bestClaim = Claim::None;
  for (const ScreenTouch& touch : Touches::All())
    if (const Claim claim = ClaimOf(touch); claim > bestClaim) best = &touch, bestClaim = claim;
  hasAppeared = false;
  if (best && IsHolding(*best)) return Pull(best->position);
  Release();
  if (best) Take(*best);
}

// A dead player's finger may already wait for the left trigger, which is hidden until the respawn.
static bool IsOnLeftTrigger(glm::vec2 at) {
  if (!InGameUI::instance) return false;
  Object& trigger = *InGameUI::instance->SettingButtons[size_t(eGameButtonType::Shot2)];
  const auto offset = Canvas::ToLocal(trigger, at);
  return offset && glm::length(*offset) < trigger.Size().x * .75f;
}
// A finger keeps the joystick until it is lifted. One on a UI element belongs to that element. While the element is
// hidden, such as a panel that was closed, the finger can move the joystick, but gives way to a new one.
JoyStickUI::Claim JoyStickUI::ClaimOf(const ScreenTouch& touch) const {
  if (touch.phase >= ScreenTouch::Phase::Ended || Pointers::IsOnElement(touch.finger)) return Claim::None;
  const bool hasLostElement = Pointers::HasLostElement(touch.finger) || IsOnLeftTrigger(touch.start);
  if (IsHolding(touch)) return hasLostElement ? Claim::Weak : Claim::Held;
  if (!IsInReach(touch)) return Claim::None;
  if (hasLostElement) return Claim::Weakest;
  return touch.phase == ScreenTouch::Phase::Began || hasAppeared ? Claim::New : Claim::None;
}
bool JoyStickUI::IsHolding(const ScreenTouch& touch) {
  return touch.phase != ScreenTouch::Phase::Began && InputManager::IsFingerUsed(touch.finger) == TouchUseFlag::JOYSTICK;
}
// A finger on the joystick always moves it, wherever the player has placed it. A floating joystick also comes to
// fingers elsewhere in its half of the screen; in the upper part only for observers, who have no buttons there.
bool JoyStickUI::IsInReach(const ScreenTouch& touch) const {
  if (glm::distance(Local(touch.start), restPosition) < object().Size().x * .75f) return true;
  const glm::vec2 at = touch.start / glm::vec2(Screen::Size());
  const Ref<Character>& me = Character::MyPlayer;
  return Game_Optione::JoystickModeValue != fixedMode && (at.x < .5f) == Stick::isLeft &&
         (at.y <= .65f || (me && me->isObserver));
}
void JoyStickUI::Take(const ScreenTouch& touch) {
  InputManager::SetFingerUse(TouchUseFlag::JOYSTICK, touch.finger);
  centre = Game_Optione::JoystickModeValue == fixedMode ? restPosition : Local(touch.start);
  if (background) background->SetAnchoredPosition(centre);
  Pull(touch.position);
}
void JoyStickUI::Pull(glm::vec2 to) {
  const glm::vec2 stretch = Unstretched::Stretch();  // the joystick is round on every screen
  const glm::vec2 offset = (Local(to) - centre) * stretch;
  const float length = glm::length(offset), radius = object().Size().x / 2;
  if (pointer) pointer->SetAnchoredPosition(centre + offset / stretch * std::min(1.f, radius / std::max(length, 1.f)));
  const float minLength = deadZone * 1080 / object().LocalScale().x;  // the same for a joystick of any size
  Stick::Direction = length > minLength ? offset / length : glm::vec2(0);
}
void JoyStickUI::Release() {
  Stick::Direction = {};
  InputManager::SetFingerUse(TouchUseFlag::JOYSTICK, -1);
  if (background) background->SetAnchoredPosition(restPosition);
  if (pointer) pointer->SetAnchoredPosition(restPosition);
}

glm::vec2 JoyStickUI::Local(glm::vec2 pixel) const { return Canvas::ToLocal(object(), pixel).value_or(glm::vec2(0)); }
