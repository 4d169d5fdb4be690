#include "touch_controls.h"

#include "engine/core/screen.h"
#include "engine/input/devices.h"
#include "engine/ui/find.h"
#include "engine/ui/pointers.h"
#include "game/common/data/game_optione.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"
#include "game/match/hud/in_game_ui.h"

using namespace engine;
using enum eGameButtonType;
using PointerPhase = PointerEvent::Phase;

namespace {
Object& ButtonOf(eGameButtonType type) { return *InGameUI::instance->SettingButtons[size_t(type)]; }
// Some panels are empty at times.
bool CanPress(Object& element) { return WhyNotPressed(element).empty() && Pointers::At(PressPoint(element)); }
glm::vec2 Limited(glm::vec2 way, float maxLength) {
  return way * std::min(1.f, maxLength / std::max(glm::length(way), .001f));
}
}  // namespace

void TouchControls::Begin(unsigned seed) {
  FighterControls::Begin(seed);
  Release();  // thumbs that are down would keep their tasks when the joystick changes sides
  ChooseOptions();
  if (InGameUI::instance) ChooseLayout();
}
void TouchControls::ChooseOptions() {
  for (Choice* option : {&Game_Optione::JoystickModeValue, &Game_Optione::SittingValue, &Game_Optione::SlowWalkingValue,
                         &Game_Optione::SniperModeValue, &Game_Optione::MeleeModeValue, &Game_Optione::AutoFireValue})
    *option = int(random() % 2);
  Game_Optione::CameraSensitivifyValue = .1f + .1f * float(random() % 6);
}
// The left-handed have everything on the other side, except what is at the top.
void TouchControls::ChooseLayout() {
  auto layout = ButtonLayout::Load(ButtonLayout::Default, {});
  if (!layout) return;
  if (random() % 2)
    for (eGameButtonType button :
         {Shot, Reload, Sit, Jump, Zoom, Interaction, Walk, Reverse, Move, Main, Knife, Bomb, Shot2})
      (*layout)[size_t(button)].btnPosition.x *= -1;
  layout->Save(ButtonLayout::Own);
  InGameUI::instance->SetButtonPosition();
}

// ---- fingers

void TouchControls::Down(Name name, glm::vec2 at, double seconds) {
  fingers[name] = {true, at, Time::now + seconds};
  Devices::Finger(name, PointerPhase::Down, at);
}
void TouchControls::Slide(Name name, glm::vec2 to) {
  fingers[name].at = glm::clamp(to, glm::vec2(0), glm::vec2(Screen::Size()) - 1.f);
  Devices::Finger(name, PointerPhase::Move, fingers[name].at);
}
void TouchControls::Lift(Name name) {
  if (std::exchange(fingers[name].isDown, false)) Devices::Finger(name, PointerPhase::Up, fingers[name].at);
}
void TouchControls::Release() {
  for (int name = 0; name < Count; ++name) Lift(Name(name));
}
std::optional<glm::vec2> TouchControls::FreePoint(glm::vec2 from, glm::vec2 to) {
  const glm::vec2 part = glm::vec2(random() % 100, random() % 100) / 100.f, at = glm::mix(from, to, part);
  return Pointers::At(at) ? std::optional<glm::vec2>() : at;
}

// What fingers do besides: they roll, press any buttons, and the thumbs are put down elsewhere.
void TouchControls::Fidget() {
  for (const Name name : {Trigger, Other, Another}) {
    const Finger& finger = fingers[name];
    if (Time::now > finger.liftAt) Lift(name);
    else if (finger.isDown && random() % 8 == 0)
      Slide(name, finger.at + glm::vec2(int(random() % 7) - 3, int(random() % 7) - 3));
  }
  for (const Name thumb : {StickThumb, ViewThumb})
    if (random() % 300 == 0) Lift(thumb);
  if (random() % 60 == 0) PressSomething();
}
void TouchControls::PressSomething() {
  static constexpr eGameButtonType buttons[] = {Shot, Shot2, Reload,  Reload, Sit,  Jump, Jump,  Zoom, Interaction,
                                                Set,  Walk,  Reverse, Main,   Main, Main, Knife, Bomb};
  const Name name = Name(Trigger + random() % 3);
  if (fingers[name].isDown) return;
  const double seconds = double(random() % 60) / 60;
  if (fingers[StickThumb].isDown && random() % 8 == 0) {  // without the thumb, it would take the joystick
    if (const auto beside = FreePoint({0, 0}, Screen::Size())) Down(name, *beside, seconds);
    return;
  }
  const eGameButtonType type = buttons[random() % std::size(buttons)];
  const Ref<Object> control = random() % 8 ? Ref<Object>(&ButtonOf(type)) : AnyControl();
  if (!control || !CanPress(*control)) return;
  Note("touch " + PathOf(*control));
  Down(name, PressPoint(*control), seconds);
}

// ---- playing

void TouchControls::Act(const Character& me, const Intent& intent) {
  Fidget();
  const glm::vec2 look = me._PlayerCamera->Look();
  const glm::vec2 wanted = intent.look == glm::vec3(0) ? look : AnglesOf(intent.look);
  const glm::vec2 missing(wanted.x - look.x, std::remainder(wanted.y - look.y, 360.f));
  Turn(missing);
  const float angle = glm::radians(missing.y);  // the player runs there before having turned
  Pull(intent.walks ? glm::vec2(std::sin(angle), -std::cos(angle)) : glm::vec2(0));
  Hold(Trigger, random() % 2 ? Shot : Shot2, intent.fires);
  Hold(Other, Interaction, intent.uses);
  Hold(Another, Jump, intent.jumps);
}
// The thumbs often stay where they are, and have to work as soon as the player is back.
void TouchControls::Wait() {
  Fidget();
  Turn({0, int(random() % 21) - 10});
  Pull({0, -1});
  if (random() % 40 != 0) return;
  const Ref<Object> control = random() % 4 ? AnyControl() : nullptr;
  if (!control) Tap(Key::Back);
  else if (!fingers[Another].isDown) Down(Another, PressPoint(*control), double(random() % 20) / 60);
}

void TouchControls::Pull(glm::vec2 direction) {
  Object& stick = ButtonOf(Move);
  if (!stick.IsShown()) return Lift(StickThumb);
  const glm::vec2 centre = PressPoint(stick), size(Screen::Size());
  const float radius = centre.y - float(PixelsOf(stick).from.y);
  if (fingers[StickThumb].isDown) return Slide(StickThumb, stickCentre + direction * radius);
  if (direction == glm::vec2(0)) return;
  const bool isFixed = Game_Optione::JoystickModeValue == 1;
  const float left = Stick::isLeft ? 0 : size.x * .55f;
  const auto start = isFixed || random() % 2 ? FreePoint(centre - radius / 2, centre + radius / 2)
                                             : FreePoint({left, size.y * .4f}, {left + size.x * .45f, size.y});
  if (!start) return;
  Down(StickThumb, *start);
  stickCentre = isFixed ? centre : *start;
}
bool TouchControls::IsPulling() const {
  const Finger& thumb = fingers[StickThumb];
  const bool isOnPanel = Pointers::IsOnElement(StickThumb);  // one that opened as the thumb came down
  return thumb.isDown && !isOnPanel && glm::distance(thumb.at, stickCentre) > .05f * float(Screen::Size().y);
}

void TouchControls::Turn(glm::vec2 by) {
  dragged = 0;
  if (std::abs(by.x) + std::abs(by.y) < .3f) return;
  const glm::vec2 size(Screen::Size());
  const Finger& trigger = fingers[Trigger];
  const bool aimsByTrigger =
      !fingers[ViewThumb].isDown && trigger.isDown && (trigger.at.x > size.x / 2) == Stick::isLeft;
  const Name name = aimsByTrigger ? Trigger : ViewThumb;
  if (!fingers[name].isDown) {
    const float left = Stick::isLeft ? size.x * .55f : 0;
    if (const auto start = FreePoint({left, 0}, {left + size.x * .45f, size.y})) Down(name, *start);
    return;
  }
  const float degreesPerPixel = LookInput::Speed() * LookInput::degreesPerScreenHeight / size.y;
  const glm::vec2 from = fingers[name].at, to = from + Limited(glm::vec2(by.y, by.x) / degreesPerPixel, size.y / 15);
  Slide(name, to);
  if (name == ViewThumb) dragged = std::abs(fingers[name].at.x - from.x);
  if (fingers[name].at != to) Lift(name);  // at the edge of the screen
}

void TouchControls::Hold(Name name, eGameButtonType button, bool isHeld) {
  const Finger& finger = fingers[name];
  if (!isHeld && finger.isDown && finger.liftAt == forever) Lift(name);
  if (!isHeld || finger.isDown || !CanPress(ButtonOf(button))) return;
  if (button == Shot && random() % 2) Lift(ViewThumb);  // the same thumb fires and aims
  Down(name, PressPoint(ButtonOf(button)));
}
