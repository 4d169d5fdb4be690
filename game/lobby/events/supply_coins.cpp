/*
 * Lets the player choose a coin offer in a drop-down and pay for it from their salary balance.
 * Display and purchase both look the offer up from the current drop-down value.
 */
#include "game/lobby/events/supply_coins.h"

#include "game/common/data/user_info.h"
#include "game/lobby/events/supply_box_page.h"
#include "game/lobby/shop/buying.h"

COMPONENT(Popup_BuyCoin, UIBase, drop, possesionText, goodsTexts, OnValueChange_Slot, OnClick_BuyCoin)

using UserInfo::User;

static ShopOffer Chosen(const DropDown& drop) {
  return Catalogue::Get().Coins(eCashItemType::SupplyCoin, false, drop.value);
}

void Popup_BuyCoin::OnValueChange_Slot() {
  // With a balance of 500 and a price of 700 the remainder is -200, shown in red.
  const int64_t has = User().salary, pays = Chosen(*drop).price;
  possesionText->SetText(GetMoneyToString(int(User().supplybox_coin)));
  for (size_t i = 0; const int64_t money : {has, pays, has - pays})
    goodsTexts[i++]->SetText(GetMoneyToString(int(money)));
  goodsTexts[2]->SetColour(has < pays ? Colour(1, 0, 0) : Colour());
}
void Popup_BuyCoin::OnClick_BuyCoin() {
  const ShopOffer offer = Chosen(*drop);
  if (!offer.id) return;
  // A balance that equals the price is enough.
  if (offer.price > User().salary)
    return void(UIManager::OpenUI<Popup_SupplyBoxMessageUI>(Popup_SupplyBoxMessageUI::TooLittleSp));
  BuyCoins(eCashItemType::SupplyCoin, offer.id);
  OnClose();
}
