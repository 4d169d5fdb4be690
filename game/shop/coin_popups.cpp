#include "game/shop/coin_popups.h"

#include "game/data/user_info.h"
#include "game/events/supply_box_page.h"
#include "game/shop/buying.h"

COMPONENT(Popup_BuyCoupon, UIBase, spDrop, cashDrop, uiPoSPCoupon, uiPoCashCoupon, uiPoSP, uiPoCash, uiUseSP, uiUseCash,
          uiRemainSP, uiRemainCash, OnClick_SPCoupon, OnClick_CashCoupon, OnClick_BuyCoupon)
COMPONENT(Popup_BuyCoin, UIBase, drop, possesionText, goodsTexts, OnValueChange_Slot, OnClick_BuyCoin)

using UserInfo::User;

// As the shop has them; the drop-downs say how many each of them is.
static ShopOffer OfferOf(eCashItemType coins, bool forCash, int index) {
  if (index < 0) return {};
  for (const CashShopItem& item : Catalogue::Get().cash)
    if (item.itemType == coins && item.isCash == forCash && index-- == 0) return item.offers[0];
  return {};
}
static void Say(Label& label, int64_t number) { label.SetText(UIBase::GetMoneyToString(int(number))); }

void Popup_BuyCoupon::OnOpen() {
  spDrop->SetQuietly(0);
  cashDrop->SetQuietly(0);
  RefreshUI();
}
void Popup_BuyCoupon::RefreshUI() {
  const int sp = OfferOf(eCashItemType::CapsuleCoin, false, spDrop->value - 1).price;
  const int cash = OfferOf(eCashItemType::CapsuleCoin, true, cashDrop->value - 1).price;
  Say(*uiPoSPCoupon, User().sp_coin), Say(*uiPoCashCoupon, User().cash_coin);
  Say(*uiPoSP, User().salary), Say(*uiUseSP, sp), Say(*uiRemainSP, User().salary - sp);
  Say(*uiPoCash, User().cash), Say(*uiUseCash, cash), Say(*uiRemainCash, User().cash - cash);
  const bool tooDear = cash > User().cash || sp > User().salary;
  isPossible = !tooDear && (sp || cash);
  if (tooDear) TellTooDear(cash > User().cash);
}
void Popup_BuyCoupon::OnClick_BuyCoupon() {
  if (!isPossible) return;
  for (auto [drop, forCash] : {std::pair(spDrop, false), std::pair(cashDrop, true)})
    if (const int id = OfferOf(eCashItemType::CapsuleCoin, forCash, drop->value - 1).id)
      BuyCoins(eCashItemType::CapsuleCoin, id);
  OnClose();
}

void Popup_BuyCoin::OnValueChange_Slot() {
  const int has = User().salary, pays = OfferOf(eCashItemType::SupplyCoin, false, drop->value).price;
  Say(*possesionText, User().supplybox_coin);
  Say(*goodsTexts[0], has), Say(*goodsTexts[1], pays), Say(*goodsTexts[2], has - pays);
  goodsTexts[2]->SetColour(has < pays ? Colour(1, 0, 0) : Colour());
}
void Popup_BuyCoin::OnClick_BuyCoin() {
  const ShopOffer offer = OfferOf(eCashItemType::SupplyCoin, false, drop->value);
  if (!offer.id) return;
  if (offer.price > User().salary)
    return void(UIManager::OpenUI<Popup_SupplyBoxMessageUI>(Popup_SupplyBoxMessageUI::TooLittleSp));
  BuyCoins(eCashItemType::SupplyCoin, offer.id);
  OnClose();
}
