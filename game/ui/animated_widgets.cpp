#include "game/ui/animated_widgets.h"

#include "engine/core/screen.h"
#include "engine/text/words.h"
#include "game/scenes/load_scene_manager.h"
#include "game/ui/button_sound.h"
#include "game/ui/ui_base.h"

COMPONENT(ButtonAnimation, Component, targetRect, isAnim)
COMPONENT(ToggleSound, Component)
COMPONENT(BlinkAnim, Component)
COMPONENT(BounceAnim, Component, _size, _upSizeTime)
COMPONENT(ShineAnim, Component, Offset, TimePlus, Maximum, Minumum)
COMPONENT(UIImage, Component, IsAlpha, IsColor, AlphaSpeed, ColorSpeed, Goal)
COMPONENT(MoveText, Component, speed, limited_x, rightStart_x)
COMPONENT(MapOnDrag, Component, MapContent, ToggleContent, OnClickToggle)
COMPONENT(changeTextBox, Component, my_Text, rivision, conservationY, MInSizeX, isAuto)
COMPONENT(follow, Component, follower)
COMPONENT(upperText, Component)
COMPONENT(RaycastMask, Component, outline, MouseEnter, MouseExit)
COMPONENT(logoeffectAnim, Component, Play)
COMPONENT(ButtonState, Component, num, state)
[[maybe_unused]] static const bool buttons =
    (Template::Together("Button", "ButtonAnimation"), Template::Together("Toggle", "ToggleSound"), true);

// What is said for each frame is meant for sixty of them in a second.
static float FramesPassed() { return float(Time::frame) * 60; }

// ---- buttons

static bool IsInLobby() {
  return LoadSceneManager::instance && LoadSceneManager::instance->currentScene == eSceneType::Lobby;
}
void ButtonAnimation::Enabled() { Target().SetLocalScale(glm::vec3(1)); }
void ButtonAnimation::Pointer(Act, const Touched&) {
  if (auto button = object().Get<Button>(); !button || !button->interactable || !button->click)
    return;  // or held, as in a match
  if (IsInLobby()) PlayButtonSound();
  if (!isAnim) return;
  pulse.Stop();
  pulse = Run(Pulse());
}
void ToggleSound::Pointer(Act, const Touched&) {
  auto toggle = object().Get<Toggle>();
  if (!toggle || !toggle->interactable || !IsInLobby()) return;
  if (object().GetAbove<ToggleGroup>()) PlayLobbySound("tab");
  else PlayButtonSound();
}
Routine ButtonAnimation::Pulse() {
  constexpr int steps = 5;
  constexpr float step = .04f;
  for (int i = 1; i < 2 * steps; ++i) {
    Target().SetLocalScale(glm::vec3(1 + step * float(i <= steps ? i : 2 * steps - i)));
    co_await Seconds(.01);
  }
  Target().SetLocalScale(glm::vec3(1));
}

// ---- pulses and fades

void BlinkAnim::Frame() {
  object().Get<Label>()->SetColour({1, 1, 1, time < .5f ? 1 - time : std::min(time, 1.f)});
  time = time > 1 ? 0 : time + float(Time::frame);
}
void BounceAnim::Frame() {
  const float grown = time <= _upSizeTime ? time : 2 * _upSizeTime - time;
  object().SetLocalScale(glm::vec3(1 + _size * std::max(0.f, grown)));
  time = grown < 0 ? 0 : time + float(Time::frame);
}
void ShineAnim::Frame() {
  if (time < Offset) {
    time += float(Time::frame);
    return;
  }
  if (const Object* around = object().Parent()) object().SetAnchoredPosition({(value - .5f) * around->Size().x, 0});
  value += TimePlus * FramesPassed() * (isPlus ? 1.f : -1.f);
  if (value > Maximum || value < Minumum) isPlus = value < Minumum;
}

void UIImage::Started() {
  image = object().Get<Image>();
  start = image->colour;
}
void UIImage::Frame() {
  if (IsAlpha && !fading) fading = Run(Fade());
  if (IsColor && !tinting) tinting = Run(Tint());
}
static bool Approach(float& value, float goal, float step) {
  value += std::clamp(goal - value, -step, step);
  return value == goal;
}
Routine UIImage::Fade() {
  for (float goal : {0.f, 1.f})
    for (bool there = false; !there; co_await NextFrame()) {
      Colour c = image->colour;
      there = Approach(c.a, goal, float(Time::frame) * AlphaSpeed);
      image->SetColour(c);
    }
}
Routine UIImage::Tint() {
  for (Colour goal : {Goal, start})
    for (bool there = false; !there; co_await NextFrame()) {
      Colour c = image->colour;
      there = true;
      for (int i = 0; i < 3; ++i) there &= Approach(c[i], goal[i], float(Time::frame) * ColorSpeed);
      image->SetColour(c);
    }
}

// ---- texts

void MoveText::Frame() {
  glm::vec2 at = object().AnchoredPosition();
  at.x -= speed * FramesPassed();
  if (at.x < limited_x) at.x = rightStart_x;
  object().SetAnchoredPosition(at);
}
void changeTextBox::Frame() {
  if (isAuto) ChangeSize();
}
void changeTextBox::ChangeSize() {
  const glm::vec2 text = my_Text->PreferredSize();
  object().SetSize(
      {std::max(text.x, MInSizeX ? leastWidth : 0) + rivision, conservationY ? object().Size().y : text.y});
}
void upperText::Frame() {
  Ref<Label> label = object().Get<Label>();
  if (label->text == restore) return;
  restore = UpperCase(label->text);
  label->SetText(restore);
}

// ---- touches

void MapOnDrag::Pointer(Act act, const Touched& touched) {
  constexpr float far = 300;
  const float x = touched.at.x * 1080 / float(Screen::Size().y);
  if (act == Act::DragBegin) start = previous = x;
  if (x != previous) wentLeft = x < previous;
  previous = x;
  if (act != Act::DragEnd) return;
  const int next = PlaceNumber + (wentLeft && start - x >= far ? 1 : !wentLeft && x - start >= far ? -1 : 0);
  if (next == PlaceNumber || next < 0 || next >= int(MapContent->Children().size())) return;
  ShowPage(next);
  if (Ref<Object> toggle = ToggleContent->Child(size_t(next))) toggle->Get<Toggle>()->Set(true);
}
void MapOnDrag::ShowPage(int page) {
  ShowOnly(MapContent->Children(), page);
  PlaceNumber = page;
}
void MapOnDrag::OnClickToggle() {
  for (int i = 0; i < int(ToggleContent->Children().size()); ++i)
    if (Ref<Toggle> toggle = ToggleContent->Children()[size_t(i)]->Get<Toggle>(); toggle && toggle->isOn)
      return ShowPage(i);
}

bool RaycastMask::Covers(glm::vec2 point) const {
  bool inside = false;  // a line from there to the right crosses the outline an odd number of times
  for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
    const glm::vec2 a = outline[i], b = outline[j];
    if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y))
      inside = !inside;
  }
  return inside;
}
void RaycastMask::MouseEnter() { object().Get<Image>()->SetColour({1, 1, 1}); }
void RaycastMask::MouseExit() { object().Get<Image>()->SetColour({.39f, .39f, .39f}); }

// ---- the title

Routine logoeffectAnim::ComeAndGo() {
  if (!World::Find("BGMTitle"))
    if (auto music = Template::Load("NoBundle/BGMTitle")) World::Persist(music->Make());
  Ref<Image> light = object().Get<Image>();
  Colour c = light->colour;
  c.a = 0;
  light->SetColour(c);
  co_await Seconds(.5);
  for (float goal : {1.f, 0.f}) {
    for (bool there = false; !there; co_await NextFrame()) {
      there = Approach(c.a, goal, float(Time::frame) / 2);
      light->SetColour(c);
    }
    co_await Seconds(goal > 0 ? 3 : .5);
  }
  Tell(EventFucntion, {.element = &object()});
}
