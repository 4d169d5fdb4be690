#include "game/match/hud/joy_stick_ui.h"

#include <algorithm>

#include "engine/core/screen.h"
#include "engine/input/touch.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointers.h"
#include "game/ground/data/game_optione.h"
#include "game/ground/ui/ui_manager.h"
#include "game/match/bodies/character.h"
#include "game/match/bodies/player_move.h"
#include "game/match/camera/observer_move.h"
#include "game/match/controls/input_manager.h"
#include "game/match/hud/option_ui.h"

struct TextUI;

COMPONENT(KeyStickUI, Component, background, pointer)
COMPONENT(JoyStickUI, Component, background, pointer)

constexpr float deadPart = .037f;  // share of the screen's height: dead zone for a resting thumb
constexpr int staysFixed = 1;

void KeyStickUI::Frame() {
  constexpr float reach = 70;
  const Ref<Character>& me = Character::MyPlayer;
  const glm::vec3 way = !me                 ? glm::vec3(0)
                        : me->_observerMove ? me->_observerMove->m_currentDir
                                            : me->Move->m_currentDir;
  Show(background, way != glm::vec3(0));
  pointer->SetAnchoredPosition(glm::vec2(way.x, way.z) * reach);
}

void JoyStickUI::Created() { Stick::isLeft = true; }
void JoyStickUI::Started() {
  if (background) restPlace = background->AnchoredPosition();
}

// Hidden until the respawn, but still working, so that a thumb that already pulls it moves the character at once.
void JoyStickUI::Frame() {
  const Ref<Character>& me = Character::MyPlayer;
  const bool isOfUse = !me || me->isObserver || me->Status.IsAlive();
  Show(background, isOfUse);
  Show(pointer, isOfUse);
  if (UIManager::IsOpen<TextUI>()) return Let();  // nobody runs on while reading a message
  const auto& touches = Touches::All();
  const auto own = std::find_if(touches.begin(), touches.end(), [](const ScreenTouch& t) {
    return t.phase != ScreenTouch::Phase::Began && InputManager::IsFingerUsed(t.finger) == TouchUseFlag::JOYSTICK;
  });
  if (own != touches.end() && own->phase < ScreenTouch::Phase::Ended) return Pull(own->position);
  Let();
  for (const ScreenTouch& touch : touches)
    if (MayPull(touch)) return Take(touch);
}

// The upper part of the screen is only used by observers, who have no buttons there. A finger on a UI element belongs
// to that element.
bool JoyStickUI::MayPull(const ScreenTouch& touch) const {
  if (touch.phase != ScreenTouch::Phase::Began || Pointers::IsOnElement(touch.finger) ||
      InputManager::IsFingerUsed(touch.finger) == TouchUseFlag::CAMERA)
    return false;
  const glm::vec2 at = touch.position / glm::vec2(Screen::Size());
  const Ref<Character>& me = Character::MyPlayer;
  if ((at.x < .5f) != Stick::isLeft || (at.y > .65f && !(me && me->isObserver))) return false;
  const bool isOnIt = glm::distance(Local(touch.position), restPlace) < object().Size().x * .75f;
  return Game_Optione::JoystickModeValue != staysFixed || isOnIt;
}
void JoyStickUI::Take(const ScreenTouch& touch) {
  InputManager::SetFingerUse(TouchUseFlag::JOYSTICK, touch.finger);
  pulledFrom = Game_Optione::JoystickModeValue == staysFixed ? restPlace : Local(touch.position);
  if (background) background->SetAnchoredPosition(pulledFrom);
  Pull(touch.position);
}
void JoyStickUI::Pull(glm::vec2 to) {
  const glm::vec2 way = Local(to) - pulledFrom;
  const float length = glm::length(way), reach = object().Size().x / 2;
  if (pointer) pointer->SetAnchoredPosition(pulledFrom + way * std::min(1.f, reach / std::max(length, 1.f)));
  const float dead = deadPart * 1080;
  Stick::Direction = length > dead ? way / length : glm::vec2(0);
}
void JoyStickUI::Let() {
  Stick::Direction = {};
  InputManager::SetFingerUse(TouchUseFlag::JOYSTICK, -1);
  if (background) background->SetAnchoredPosition(restPlace);
  if (pointer) pointer->SetAnchoredPosition(restPlace);
}

glm::vec2 JoyStickUI::Local(glm::vec2 pixel) const { return Canvas::ToLocal(object(), pixel).value_or(glm::vec2(0)); }
