#include "game/common/ui/animated_widgets.h"

#include "game/common/ui/button_sound.h"

COMPONENT(ButtonAnimation, Component, targetRect, isAnim)
COMPONENT(ToggleSound, Component)
COMPONENT(BlinkAnim, Component)
COMPONENT(BounceAnim, Component, _size, _upSizeTime)
COMPONENT(ShineAnim, Component, Offset, TimePlus, Maximum, Minumum)
COMPONENT(changeTextBox, Component, my_Text, rivision, conservationY, MInSizeX, isAuto)
COMPONENT(logoeffectAnim, Component, Play)
[[maybe_unused]] static const bool buttons =
    (Template::AddCompanion("Button", "ButtonAnimation"), Template::AddCompanion("Toggle", "ToggleSound"), true);

// ---- buttons

void ButtonAnimation::Enabled() { Target().SetLocalScale(glm::vec3(1)); }
void ButtonAnimation::Pointer(Act, const EventArguments&) {
  if (auto button = object().Get<Button>(); !button || !button->interactable || !button->click)
    return;  // buttons that are held, as in a match, have no click action
  if (widgetSoundsEnabled) PlayButtonSound();
  if (!isAnim) return;
  pulse.Stop();
  pulse = Run(Pulse());
}
void ToggleSound::Pointer(Act, const EventArguments&) {
  auto toggle = object().Get<Toggle>();
  if (!toggle || !toggle->interactable || !widgetSoundsEnabled) return;
  if (object().GetInAncestors<ToggleGroup>()) PlayLobbySound("tab");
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
  const float growth = time <= _upSizeTime ? time : 2 * _upSizeTime - time;
  object().SetLocalScale(glm::vec3(1 + _size * std::max(0.f, growth)));
  time = growth < 0 ? 0 : time + float(Time::frame);
}
void ShineAnim::Frame() {
  if (time < Offset) {
    time += float(Time::frame);
    return;
  }
  if (const Object* parent = object().Parent()) object().SetAnchoredPosition({(value - .5f) * parent->Size().x, 0});
  value += TimePlus * float(Time::frame) * 60 * (isPlus ? 1.f : -1.f);
  if (value > Maximum || value < Minumum) isPlus = value < Minumum;
}

bool Approach(float& value, float goal, float step) {
  value += std::clamp(goal - value, -step, step);
  return value == goal;
}

// ---- texts

void changeTextBox::Frame() {
  if (isAuto) ChangeSize();
}
void changeTextBox::ChangeSize() {
  const glm::vec2 text = my_Text->PreferredSize();
  object().SetSize({std::max(text.x, MInSizeX ? minWidth : 0) + rivision, conservationY ? object().Size().y : text.y});
}

// ---- title screen

Routine logoeffectAnim::FadeInAndOut() {
  if (!World::Find("BGMTitle"))
    if (auto music = Template::Load("NoBundle/BGMTitle")) World::Persist(music->Make());
  Ref<Image> light = object().Get<Image>();
  Colour c = light->colour;
  c.a = 0;
  light->SetColour(c);
  co_await Seconds(.5);
  for (float goal : {1.f, 0.f}) {
    for (bool isDone = false; !isDone; co_await NextFrame()) {
      isDone = Approach(c.a, goal, float(Time::frame) / 2);
      light->SetColour(c);
    }
    co_await Seconds(goal > 0 ? 3 : .5);
  }
  Invoke(EventFucntion, {.element = &object()});
}
