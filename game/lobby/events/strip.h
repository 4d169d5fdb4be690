#pragma once
#include "engine/ui/scroll_view.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"

// For a ScrollView with a single row of cells: also moves it by one cell at a time, for its arrow buttons.
struct Strip : Component, PointerTarget {
  void Step(int cells);  // positive = forward, negative = back
  void Reset();

  bool Answers(Act act) const override { return act == Act::DragBegin; }
  void Pointer(Act, const EventArguments&) override { moving.Stop(); }  // the player is dragging it

 private:
  Object& Row() const { return *object().Get<ScrollView>()->content; }
  Routine Move();
  RoutineHandle moving;
  float target = 0;  // where the row is moving to
};
