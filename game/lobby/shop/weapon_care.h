#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/records.h"

// Buttons to repair, sell or dismantle the player's weapon. The callback carries out the action.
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
