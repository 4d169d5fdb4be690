#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/shop/catalogue.h"

// Buys coins for the capsule machines: for SP, for cash, or both at once.
struct Popup_BuyCoupon : UIBase {
  Ref<DropDown> spDrop, cashDrop;  // number of coins; the first entry is none
  Ref<Label> uiPoSPCoupon, uiPoCashCoupon, uiPoSP, uiPoCash, uiUseSP, uiUseCash, uiRemainSP, uiRemainCash;

  void OnOpen() override;
  void OnClick_SPCoupon() { RefreshUI(); }
  void OnClick_CashCoupon() { RefreshUI(); }
  void OnClick_BuyCoupon();

 private:
  void RefreshUI();
  bool isPossible = false;  // something is selected, and the player can pay for it
};
