#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"
#include "game/lobby/shop/catalogue.h"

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
