#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"

// Coins for the supply box.
struct Popup_BuyCoin : UIBase {
  Ref<DropDown> drop;
  Ref<Label> possesionText;
  std::array<Ref<Label>, 3> goodsTexts;  // what there is, what is paid, what is left

  void OnOpen() override { OnValueChange_Slot(); }
  void OnValueChange_Slot();
  void OnClick_BuyCoin();
};
