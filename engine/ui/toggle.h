#pragma once
#include "control.h"

namespace engine {

// On or off; inside a ToggleGroup one of several is on.
struct Toggle : Control {
  ReadOnly<Toggle, bool> isOn = false;
  Maybe<Object> check;  // shown while it is on
  Action change;

  void Set(bool on);  // tells whoever listens, of the others that go out as well
  void SetQuietly(bool on);

  void Created() override { ShowState(); }
  Action* EventNamed(std::string_view name) override { return name == "change" ? &change : nullptr; }

 protected:
  void Clicked(const Touched&) override;
  virtual void ShowState() { Show(check, isOn); }

 private:
  void Turn(bool on, bool tell);
};

struct ToggleGroup : Component {
  bool mayBeNone = false;  // a press on the one that is on puts it out

  std::vector<Ref<Toggle>> Toggles() const;  // all below, in their order
  Ref<Toggle> On() const;
};

}  // namespace engine
