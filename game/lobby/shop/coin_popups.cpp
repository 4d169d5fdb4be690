#include "game/lobby/shop/coin_popups.h"

#include "game/common/data/user_info.h"
#include "game/lobby/shop/buying.h"

COMPONENT(Popup_BuyCoupon, UIBase, spDrop, cashDrop, uiPoSPCoupon, uiPoCashCoupon, uiPoSP, uiPoCash, uiUseSP, uiUseCash,
          uiRemainSP, uiRemainCash, OnClick_SPCoupon, OnClick_CashCoupon, OnClick_BuyCoupon)

using UserInfo::User;
static ShopOffer OfferOf(bool forCash, int index) {  // the drop-downs show how many coins each offer has
  return Catalogue::Get().Coins(eCashItemType::CapsuleCoin, forCash, index);
}
static void SetNumber(Label& label, int64_t number) { label.SetText(UIBase::GetMoneyToString(int(number))); }

void Popup_BuyCoupon::OnOpen() {
  spDrop->SetQuietly(0);
  cashDrop->SetQuietly(0);
  RefreshUI();
}
void Popup_BuyCoupon::RefreshUI() {
  const int64_t sp = OfferOf(false, spDrop->value - 1).price;
  const int64_t cash = OfferOf(true, cashDrop->value - 1).price;
  SetNumber(*uiPoSPCoupon, User().sp_coin), SetNumber(*uiPoCashCoupon, User().cash_coin);
  SetNumber(*uiPoSP, User().salary), SetNumber(*uiUseSP, sp), SetNumber(*uiRemainSP, User().salary - sp);
  SetNumber(*uiPoCash, User().cash), SetNumber(*uiUseCash, cash), SetNumber(*uiRemainCash, User().cash - cash);
  const bool isTooExpensive = cash > User().cash || sp > User().salary;
  isPossible = !isTooExpensive && (sp || cash);
  if (isTooExpensive) ShowNotEnoughMoney(cash > User().cash);
}
void Popup_BuyCoupon::OnClick_BuyCoupon() {
  if (!isPossible) return;
  for (auto [drop, forCash] : {std::pair(spDrop, false), std::pair(cashDrop, true)})
    if (const int id = OfferOf(forCash, drop->value - 1).id) BuyCoins(eCashItemType::CapsuleCoin, id);
  OnClose();
}
