#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/records.h"

// Buttons for what can be done with the player's weapon. The callback does it.
struct WeaponCare : Component {
  enum class Wish { Repair, Sell, Dismantle };
  Ref<Button> ButtonRepair, ButtonSell;

  void Set(const XQ_ITEM& weapon, std::function<void(Wish)> newCarer);
  void TouchRepair() { Ask(Wish::Repair); }
  void TouchSell() { Ask(Wish::Sell); }
  void TouchDecomposition() { Ask(Wish::Dismantle); }

 private:
  void Ask(Wish wish);
  std::function<void(Wish)> carer;
};
