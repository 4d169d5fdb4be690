#include "game/lobby/shop/goods_price.h"

#include "game/common/data/texts.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/util.h"
#include "game/lobby/shop/buying.h"
#include "game/lobby/shop/prices.h"
#include "game/lobby/shop/texts.h"
#include "game/lobby/store/iap_manager.h"

COMPONENT(PeriodButton, Component, price, moneyIcons)
COMPONENT(GoodsPrice, Component, once, forDays, uiPrice, moneyIcons, periods, OnClick_Buy)

void PeriodButton::Set(const ShopItem& goods, const ShopOffer& offer) {
  price->SetText(UIUtil::GetLanguageText(Texts::priceForDays,
                                         {UIBase::GetMoneyToString(offer.price), std::to_string(offer.days)}));
  price->SetColour(PriceColour(goods, offer));
  ShowOnly(moneyIcons, !goods.isCash);
}

void GoodsPrice::Set(const ShopItem& newGoods, std::function<void(int)> newRequest, int newWaitingText) {
  goods = newGoods;
  request = std::move(newRequest);
  waitingText = newWaitingText;
  Show(once, !goods.HasChoice());
  Show(forDays, goods.HasChoice());
  if (goods.HasChoice())
    for (size_t i = 0; i < periods.size(); ++i) periods[i]->Set(goods, goods.offers[i]);
  const ShopOffer& offer = goods.offers[0];
  uiPrice->SetText(PriceText(goods, offer));
  uiPrice->SetColour(PriceColour(goods, offer));
  ShowOnly(moneyIcons, !goods.product.empty() ? -1 : !goods.isCash);
}

bool GoodsPrice::IsAffordable() const { return !goods.offers.empty() && CanPay(goods, goods.offers[0]); }

static Routine WaitForGoods() {
  co_await InTime([] { return false; }, Texts::mayStillCome);
}
void GoodsPrice::OnClick_Buy(int index) {
  if (waiting || size_t(index) >= goods.offers.size()) return;
  const ShopOffer& offer = goods.offers[size_t(index)];
  if (!goods.product.empty()) return IAPManager::Instance()->Purchase(goods.product);
  if (!CanPay(goods, offer)) return ShowNotEnoughMoney(goods.isCash);
  request(offer.id);
  waiting = Run(WaitForGoods());
  if (waitingText) UIManager::GetUI<Popup_LoadingUI>(true)->SetText(waitingText);
}
