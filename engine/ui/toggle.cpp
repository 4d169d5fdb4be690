/*
 * Switches on/off states and, inside a group, turns the others off. Changes go through Switch,
 * which updates its own state first; the others are then switched off and report before this one
 * does.
 */
#include "toggle.h"

namespace engine {
COMPONENT(Toggle, Control, isOn, check)
COMPONENT(ToggleGroup, Component)

void Toggle::Switch(bool on, bool tell) {
  const bool changed = isOn != on;
  isOn = on;
  ShowState();
  if (!changed) return;
  if (Ref<ToggleGroup> group = on ? object().GetInAncestors<ToggleGroup>() : nullptr)
    for (auto& other : group->Toggles())
      if (other && other.get() != this) other->Switch(false, tell);
  if (tell) Invoke(change, {.on = on, .element = &object()});
}
void Toggle::Set(bool on) { Switch(on, true); }
void Toggle::SetQuietly(bool on) { Switch(on, false); }
void Toggle::Clicked(const EventArguments&) {
  // In a group, clicking the toggle that is on does nothing, so a click can't leave the group
  // without one.
  if (!isOn || !object().GetInAncestors<ToggleGroup>()) Set(!isOn);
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
