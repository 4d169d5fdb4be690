#include "toggle.h"

namespace engine {
COMPONENT(Toggle, Control, isOn, check)
COMPONENT(ToggleGroup, Component, mayBeNone)

void Toggle::SetQuietly(bool on) {
  isOn = on;
  Show(check, on);
  if (!on) return;
  if (Ref<ToggleGroup> group = object().GetAbove<ToggleGroup>())
    for (auto& other : group->Toggles())
      if (other && other.get() != this && other->isOn) other->Set(false);
}
void Toggle::Set(bool on) {
  if (isOn == on) return;
  SetQuietly(on);
  Tell(change, {.on = on, .element = &object()});
}
void Toggle::Clicked(const Touched&) {
  Ref<ToggleGroup> group = object().GetAbove<ToggleGroup>();
  if (!isOn || !group || group->mayBeNone) Set(!isOn);
}

std::vector<Ref<Toggle>> ToggleGroup::Toggles() const {
  std::vector<Ref<Toggle>> all;
  object().Each<Toggle>([&](Toggle& t) { all.push_back(&t); });
  return all;
}
Ref<Toggle> ToggleGroup::On() const {
  for (auto& t : Toggles())
    if (t->isOn) return t;
  return nullptr;
}
}  // namespace engine
