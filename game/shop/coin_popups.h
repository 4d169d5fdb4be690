#pragma once
#include "engine/ui/widgets.h"
#include "game/shop/catalogue.h"
#include "game/ui/ui_base.h"

// Coins for the capsule machines: some for SP, some for cash, or both at once.
struct Popup_BuyCoupon : UIBase {
  Ref<DropDown> spDrop, cashDrop;  // how many; the first entry is none
  Ref<Label> uiPoSPCoupon, uiPoCashCoupon, uiPoSP, uiPoCash, uiUseSP, uiUseCash, uiRemainSP, uiRemainCash;

  void OnOpen() override;
  void OnClick_SPCoupon() { RefreshUI(); }
  void OnClick_CashCoupon() { RefreshUI(); }
  void OnClick_BuyCoupon();

 private:
  void RefreshUI();
  bool isPossible = false;  // something is chosen, and there is the money for it
};

// Coins for the supply box.
struct Popup_BuyCoin : UIBase {
  Ref<DropDown> drop;
  Ref<Label> possesionText;
  std::array<Ref<Label>, 3> goodsTexts;  // what there is, what is paid, what is left

  void OnOpen() override { OnValueChange_Slot(); }
  void OnValueChange_Slot();
  void OnClick_BuyCoin();
};
