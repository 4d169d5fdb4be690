#pragma once
#include "control.h"

namespace engine {

// An on/off switch. Only one in a ToggleGroup is on.
struct Toggle : Control {
  ReadOnly<Toggle, bool> isOn = false;
  OptionalRef<Object> check;  // shown while on
  Action change;

  void Set(bool on);  // fires `change`, also of those that it switches off
  void SetQuietly(bool on);

  void Created() override { ShowState(); }
  Action* EventNamed(std::string_view name) override { return name == "change" ? &change : nullptr; }

 protected:
  void Clicked(const EventArguments&) override;
  virtual void ShowState() { Show(check, isOn); }

 private:
  void Switch(bool on, bool tell);
};

struct ToggleGroup : Component {
  std::vector<Ref<Toggle>> Toggles() const;  // all descendants, in order
  Ref<Toggle> On() const;
};

}  // namespace engine
