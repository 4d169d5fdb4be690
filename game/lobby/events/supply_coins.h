#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// Buys coins for the supply box.
struct Popup_BuyCoin : UIBase {
  Ref<DropDown> drop;
  Ref<Label> possesionText;
  std::array<Ref<Label>, 3> goodsTexts;  // balance, price, remaining balance

  void OnOpen() override { OnValueChange_Slot(); }
  void OnValueChange_Slot();
  void OnClick_BuyCoin();
};
