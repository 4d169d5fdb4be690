#pragma once
#include "control.h"

namespace engine {

// A value that the player sets by pressing or dragging.
struct Slider : Control {
  ReadOnly<Slider, float> value = 0;
  float max = 1;
  bool touch = true;           // false = only shows the value, and lets presses through
  OptionalRef<Object> fill;    // reaches up to the value
  OptionalRef<Object> handle;  // placed at the value
  Action change;

  void Set(float to);  // clamped to 0..max; fires `change` if the value differs
  void SetQuietly(float to);

  void Created() override { Place(); }
  Action* EventNamed(std::string_view name) override { return name == "change" ? &change : nullptr; }
  bool BlocksPointer() const override { return touch; }
  bool Answers(Act act) const override { return touch && (Control::Answers(act) || act == Act::Drag); }
  void Pointer(Act act, const EventArguments& touched) override;

 private:
  float Clamped(float to) const;
  void Place();
};

}  // namespace engine
