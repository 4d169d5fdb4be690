#pragma once
#include "engine/ui/control.h"
#include "game/engine.h"

// Where a finger pulls. With a knob that follows it, a virtual stick.
struct DragArea : Widget, PointerTarget {
  Maybe<Object> knob;
  float reach = 96;  // units that the finger counts, to each side

  glm::vec2 Pulled() const { return pulled / reach; }  // from where it began, up to 1; right and up

  void Disabled() override { Let(); }
  bool Catches() const override { return true; }
  bool Answers(Act act) const override { return act == Act::Down || act == Act::Up || act >= Act::DragBegin; }
  void Pointer(Act act, const Touched& touched) override;

 private:
  void Let();
  glm::vec2 began{0}, pulled{0};
};
