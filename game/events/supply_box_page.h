#pragma once
#include "game/engine.h"

// The page of the supply box, in parts/events/supply_box.
struct SupplyBoxPage : Component {
  void Enter();  // its tab is chosen; the page is shown when there is something to see
  void Leave();  // the event page closes
};
