#pragma once
#include "control.h"

namespace engine {

// Set by pressing or dragging along its length.
struct Slider : Control {
  ReadOnly<Slider, float> value = 0;
  float least = 0, most = 1;
  bool whole = false;    // whole numbers only
  bool upright = false;  // from the bottom to the top
  Maybe<Object> fill;    // reaches as far as the value
  Maybe<Object> handle;  // stands at the value
  Action change;

  void Set(float to);  // kept within least and most; tells whoever listens when it is another one
  void SetQuietly(float to);

  void Created() override { Place(); }
  Action* EventNamed(std::string_view name) override { return name == "change" ? &change : nullptr; }
  bool Answers(Act act) const override { return Control::Answers(act) || act == Act::Drag; }
  void Pointer(Act act, const Touched& touched) override;

 private:
  float Kept(float to) const;
  void Place();
};

}  // namespace engine
