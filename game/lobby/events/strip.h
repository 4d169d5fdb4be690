#pragma once
#include "engine/ui/scroll_view.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Beside a ScrollView that holds a single row of cells: arrows move it, too, a cell at a time.
struct Strip : Component, PointerTarget {
  void Step(int cells);  // on, or back
  void Reset();

  bool Answers(Act act) const override { return act == Act::DragBegin; }
  void Pointer(Act, const Touched&) override { moving.Stop(); }  // the finger has it now

 private:
  Object& Row() const { return *object().Get<ScrollView>()->content; }
  Routine Move();
  Running moving;
  float target = 0;  // where the row is moving to
};
