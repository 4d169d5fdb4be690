#include "game/lobby/shop/shop_tab.h"

#include "game/common/data/text_formats.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/shop/prices.h"

COMPONENT(ShopTab, Component, OnClick_Filter)
COMPONENT(GoodsTab, ShopTab, itemViewTr, filterObjs)
COMPONENT(GoodsCard, Component, uiText, uiPrice, uiImage, buttons, moneyIcons, selectedObj, period, periodText)

void GoodsTab::ToStart() { itemViewTr->GetInAncestors<ScrollView>()->SetNormalizedPosition({0, 1}); }

void GoodsCard::Show(const ShopItem& item, const char* pictures, bool isOwned) {
  const ShopOffer& offer = item.offers[0];
  uiText->SetText(GroupDigits(item.itemName.substr(0, item.itemName.find('('))));
  uiPrice->SetText(PriceText(item, offer));
  uiPrice->SetColour(PriceColour(item, offer));
  UIBase::ShowPicture(*uiImage, UIBase::GetShopImage(pictures, item.itemName, true));
  ShowOnly(buttons, !isOwned);
  const bool hasIcon = item.product.empty();
  engine::Show(moneyIcons[0], hasIcon && item.isCash);
  engine::Show(moneyIcons[1], hasIcon && !item.isCash);
  uiPrice->object().SetAnchoredPosition({hasIcon ? 25 : 0, 0});  // leaves room for the icon
  engine::Show(period, item.isPeriod && !isOwned);
  if (periodText) periodText->SetText(DaysText(uint32_t(offer.days)));
}
void GoodsCard::Mark(bool isChosen) {
  engine::Show(selectedObj, isChosen);
  uiText->SetColour(isChosen ? Colour(0, 0, 0) : Colour());
}
