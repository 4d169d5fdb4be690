#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/records.h"

// Buttons for what can be done with the player's weapon. The callback does it.
struct WeaponCare : Component {
  enum class Action { Repair, Sell, Dismantle };
  Ref<Button> ButtonRepair, ButtonSell;

  void Set(const XQ_ITEM& weapon, std::function<void(Action)> newCallback);
  void TouchRepair() { Ask(Action::Repair); }
  void TouchSell() { Ask(Action::Sell); }
  void TouchDecomposition() { Ask(Action::Dismantle); }

 private:
  void Ask(Action action);
  std::function<void(Action)> onAction;
};
