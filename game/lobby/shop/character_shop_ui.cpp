#include "game/lobby/shop/character_shop_ui.h"

#include <algorithm>

#include "game/common/data/tutorial.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/lobby_clothes.h"
#include "game/lobby/possessions/bonuses.h"
#include "game/lobby/shop/popup_info.h"
#include "game/lobby/shop/popup_purchase_all.h"

COMPONENT(CharacterItemObj, GoodsCard, OnClick_Select, Onclick_Buy)
COMPONENT(CharacterShopUI, GoodsTab, equipStats, uiSPPrice, uiClanPrice, uiCashPrice, uiSpeed, uiPoint, uiHeadshot,
          uiUpperBody, uiLowerBody, itemObj, allBuy, OnClick_RightBtn, OnClcik_EquipInfo, OnClick_Reset, OnClick_AllBuy)

void CharacterItemObj::Init(const CharacterShopItem& goods) {
  item = goods;
  Show(item, item.itemType == equipType::Character ? "Character" : "Equipment", IsOwned(item));
}
void CharacterItemObj::OnClick_Select(bool isBuy) {
  object().GetInAncestors<CharacterShopUI>()->SelectItem(item, isBuy);
}
void CharacterItemObj::Onclick_Buy() {
  OnClick_Select(true);
  UIManager::OpenUI<Popup_Info>(item);
}

void CharacterShopUI::Init() {
  Hide(equipStats);
  OnClick_Reset();
  OnClick_Filter(int(equipType::Character));
}
void CharacterShopUI::OnClick_Filter(int value) {
  curFilter = value;
  const auto filterOf = [](equipType type) { return type == equipType::Face ? equipType::Head : type; };
  const equipType chosen = filterOf(equipType(value));
  ShowOnly(filterObjs, int(chosen) - (chosen <= equipType::Head ? 1 : 2));  // heads and faces share a filter
  std::vector<CharacterShopItem> shown;
  for (const CharacterShopItem& item : Catalogue::Get().characters)
    if (filterOf(item.itemType) == chosen && !(item.isCash && Tutorial::IsTutorial())) shown.push_back(item);
  std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) { return a.offers[0].price < b.offers[0].price; });
  itemObjArr.Fill(itemViewTr, itemObj, shown);
  ShowOutfit();
  ToStart();
}
void CharacterShopUI::OnClick_RightBtn() {
  const int next = curFilter == int(equipType::Accessory) ? int(equipType::Character) : curFilter + 1;
  OnClick_Filter(next == int(equipType::Face) ? next + 1 : next);  // heads include faces
}
void CharacterShopUI::RefreshItems() {
  for (auto& card : itemObjArr) card->Init(card->item);
  ShowOutfit();
}
void CharacterShopUI::ShowOutfit() {
  for (auto& card : itemObjArr)
    card->SetSelectUI(card->item.itemCode == SelectedCharacter || outfit.Has(card->item.itemCode));
  const Bonuses bonuses = Bonuses::Of(outfit.Pieces());
  uiSpeed->SetText(BonusText(bonuses.speed, ""));
  uiPoint->SetText(BonusText(bonuses.points));
  uiHeadshot->SetText(BonusText(bonuses.head));
  uiUpperBody->SetText(BonusText(bonuses.upperBody));
  uiLowerBody->SetText(BonusText(bonuses.lowerBody));
  const std::vector<CharacterShopItem> wanted = outfit.ToBuy();
  int sp = 0, cash = 0;
  for (const CharacterShopItem& item : wanted) (item.isCash ? cash : sp) += item.offers[0].price;
  uiSPPrice->SetText(UIBase::GetMoneyToString(sp));
  uiClanPrice->SetText("0");  // nothing is sold for clan coins
  uiCashPrice->SetText(UIBase::GetMoneyToString(cash));
  allBuy->SetInteractable(!wanted.empty());
}

void CharacterShopUI::SelectItem(const CharacterShopItem& item, bool isBuy) {
  if (item.itemType != equipType::Character) {
    outfit.Put(item.itemCode, isBuy);
    SetLobbyCloth(outfit.Pieces());
  } else if (item.itemCode != SelectedCharacter) {
    SelectedCharacter = item.itemCode;
    LobbyCharacter::Instance()->SpawnCharacter(item.itemName, true);
    SetLobbyCloth({});
  } else if (!isBuy) {
    SelectedCharacter.clear();
    SetLobbyOrigin(true);
    SetLobbyCloth(outfit.Pieces());
  }
  ShowOutfit();
}
void CharacterShopUI::OnClcik_EquipInfo() { engine::Show(equipStats, !equipStats->IsActive()); }
void CharacterShopUI::OnClick_Reset() {
  outfit = Outfit(GetLobbyCloth());
  SetLobbyOrigin(!std::exchange(SelectedCharacter, "").empty());
  ShowOutfit();
}
void CharacterShopUI::OnClick_AllBuy() {
  if (!outfit.Pieces().empty()) UIManager::OpenUI<Popup_PurchaseAll>(outfit.ToBuy());
}
