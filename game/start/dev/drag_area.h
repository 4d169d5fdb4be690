#pragma once
#include "engine/ui/control.h"
#include "game/engine.h"

// Measures how far a finger drags. With a knob that follows the finger, it is a virtual joystick.
struct DragArea : Widget, PointerTarget {
  OptionalRef<Object> knob;
  float reach = 96;  // maximum distance, in canvas units

  glm::vec2 Offset() const { return offset / reach; }  // relative to the start, length up to 1

  void Disabled() override { Release(); }
  bool BlocksPointer() const override { return true; }
  bool Answers(Act act) const override { return act == Act::Down || act == Act::Up || act >= Act::DragBegin; }
  void Pointer(Act act, const EventArguments& touched) override;

 private:
  void Release();
  glm::vec2 start{0}, offset{0};
};
