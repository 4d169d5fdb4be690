#include "game/lobby/shop/weapon_shop_ui.h"

#include <algorithm>

#include "game/common/data/tutorial.h"
#include "game/lobby/common/lobby_clothes.h"
#include "game/lobby/shop/popup_info.h"

COMPONENT(WeaponItemObj, GoodsCard, uiEvent, uiBG, OnClick_Select, Onclick_Buy)
COMPONENT(WeaponShopUI, GoodsTab, itemObj)

void WeaponItemObj::Init(const WeaponShopItem& weapon) {
  constexpr int ofAnEvent = 3;
  item = weapon;
  Show(item, "Weapon", IsOwned(item));
  engine::Show(uiEvent, item.itemSort == ofAnEvent);
  uiBG->SetColour(item.itemSort == ofAnEvent ? Colour(.75f, 0, 0) : Colour());
}
void WeaponItemObj::SetSelectUI(const std::string& selected) { Mark(item.itemCode == selected); }
void WeaponItemObj::OnClick_Select() { object().GetInAncestors<WeaponShopUI>()->SelectItem(item.itemCode); }
void WeaponItemObj::Onclick_Buy() {
  OnClick_Select();
  UIManager::OpenUI<Popup_Info>(item);
}

void WeaponShopUI::Init() {
  SelectedWeapon.clear();
  OnClick_Filter(int(weaponType::AssaultRifle));
}
void WeaponShopUI::OnClick_Filter(int value) {
  curFilterType = weaponType(value);
  ShowOnly(filterObjs, value - 1);
  std::vector<WeaponShopItem> shown;
  for (const WeaponShopItem& weapon : Catalogue::Get().weapons)
    if (weapon.itemType == curFilterType && !(weapon.isCash && Tutorial::IsTutorial())) shown.push_back(weapon);
  std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) { return a.itemSort > b.itemSort; });
  itemObjArr.Fill(itemViewTr, itemObj, shown, [&](WeaponItemObj& card, const WeaponShopItem& weapon) {
    card.Init(weapon);
    card.SetSelectUI(SelectedWeapon);
  });
  ToStart();
}
void WeaponShopUI::RefreshItems() {
  for (auto& card : itemObjArr) card->Init(card->item);
}
void WeaponShopUI::SelectItem(const std::string& code) {
  SelectedWeapon = code == SelectedWeapon ? "" : code;
  SetLobbyWeapon(SelectedWeapon);
  for (auto& card : itemObjArr) card->SetSelectUI(SelectedWeapon);
}
