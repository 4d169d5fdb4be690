#pragma once
#include "game/lobby/shop/shop_tab.h"

struct WeaponItemObj : GoodsCard {
  Ref<Object> uiEvent;
  Ref<Image> uiBG;
  WeaponShopItem item;

  void Init(const WeaponShopItem& weapon);
  void SetSelectUI(const std::string& selected);
  void OnClick_Select();
  void Onclick_Buy();
};

// Weapons of one type. The player's character holds the selected one.
struct WeaponShopUI : GoodsTab {
  Prototype<WeaponItemObj> itemObj;

  void Init() override;
  void RefreshItems() override;
  void ShowAll() override { OnClick_Filter(int(curFilterType)); }
  void OnClick_Filter(int value) override;
  void SelectItem(const std::string& code);  // the selected one again = empty hands

 private:
  Rows<WeaponItemObj> itemObjArr;
  weaponType curFilterType = weaponType::AssaultRifle;
  std::string SelectedWeapon;
};
