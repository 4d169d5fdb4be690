#include "game/lobby/shop/popup_purchase_all.h"

#include "game/common/data/text_formats.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/lobby/shop/buying.h"
#include "game/lobby/shop/lobby_shop_ui.h"
#include "messages/shop.h"

COMPONENT(PurchaseItem, Component, own, uiName, uiPeriod, uiPrice, shorter, longer, moneyIcons, OnClick_Period,
          OnClick_Item, OnClick_Minus)
COMPONENT(Popup_PurchaseAll, UIBase, itemViewTr, noItemTxt, itemObj, uiImage, uiSP, uiClan, uiCASH, OnClick_PurchaseAll)

static Asset<Picture> PictureOf(const ShopItem& item) { return UIBase::GetShopImage("Equipment", item.itemName, true); }

void PurchaseItem::Init(const Choice& shown) {
  choice = shown;
  UIBase::ShowPicture(*own, PictureOf(choice.item));
  uiName->SetText(choice.item.itemName);
  uiPeriod->SetText(DaysText(uint32_t(choice.Offer().days)));
  uiPrice->SetText(UIBase::GetMoneyToString(choice.Offer().price));
  ShowOnly(moneyIcons, !choice.item.isCash);
  shorter->SetInteractable(choice.offer > 0);
  longer->SetInteractable(choice.offer + 1 < choice.item.offers.size());
}
void PurchaseItem::OnClick_Period(int step) {
  Choice next = choice;
  next.offer += size_t(step);
  if (next.offer >= choice.item.offers.size()) return;
  Init(next);
  object().GetInAncestors<Popup_PurchaseAll>()->SetPrice();
}
void PurchaseItem::OnClick_Item() {
  UIBase::ShowPicture(*object().GetInAncestors<Popup_PurchaseAll>()->uiImage, PictureOf(choice.item));
}
void PurchaseItem::OnClick_Minus() { object().GetInAncestors<Popup_PurchaseAll>()->Remove(choice.item.itemCode); }

void Popup_PurchaseAll::OnOpen(const std::vector<CharacterShopItem>& items) {
  std::vector<PurchaseItem::Choice> choices;
  for (const CharacterShopItem& item : items) choices.push_back({item});
  Fill(choices);
}
void Popup_PurchaseAll::Fill(const std::vector<PurchaseItem::Choice>& choices) {
  itemObjArr.Fill(itemViewTr, itemObj, choices);
  Show(noItemTxt, choices.empty());
  ShowPicture(*uiImage, choices.empty() ? nullptr : PictureOf(choices[0].item));
  SetPrice();
}
std::vector<PurchaseItem::Choice> Popup_PurchaseAll::Choices() const {
  std::vector<PurchaseItem::Choice> all;
  for (auto& row : itemObjArr) all.push_back(row->choice);
  return all;
}
void Popup_PurchaseAll::SetPrice() {
  iSP = iCash = 0;
  for (auto& row : itemObjArr) (row->choice.item.isCash ? iCash : iSP) += row->choice.Offer().price;
  uiSP->SetText(GetMoneyToString(iSP));
  uiClan->SetText("0");  // nothing is sold for clan coins
  uiCASH->SetText(GetMoneyToString(iCash));
}
void Popup_PurchaseAll::Remove(const std::string& code) {
  std::vector<PurchaseItem::Choice> left = Choices();
  const auto removed = std::find_if(left.begin(), left.end(), [&](auto& one) { return one.item.itemCode == code; });
  UIManager::GetUI<LobbyShopUI>(true)->CharacterShop->SelectItem(removed->item, false);
  left.erase(removed);
  Fill(left);
}

void Popup_PurchaseAll::OnClick_PurchaseAll() {
  const LobbyUserData& user = UserInfo::User();
  if (user.cash < iCash) return ShowNotEnoughMoney(true);
  if (user.salary < iSP) return ShowNotEnoughMoney(false);
  if (!isDelay) Run(Purchase());
}
Routine Popup_PurchaseAll::Purchase() {
  Spinner spinner;
  const std::vector<PurchaseItem::Choice> choices = Choices();
  for (size_t i = 0; i < choices.size(); ++i) {
    isDelay = i + 1 < choices.size();
    const Expected reply(BuyArmsAck::id);
    Buy(choices[i].item, choices[i].Offer().id);
    if (!co_await InTime([&] { return bool(reply); }, Texts::mayStillCome)) break;  // it may never arrive: stop paying
  }
  UIManager::GetUI<LobbyShopUI>(true)->CharacterShop->OnClick_Reset();
  OnClose();
}
void Popup_PurchaseAll::OnClose() {
  isDelay = false;
  UIBase::OnClose();
}
