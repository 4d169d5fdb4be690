#pragma once
#include "game/lobby/shop/outfit.h"
#include "game/lobby/shop/shop_tab.h"

struct CharacterItemObj : GoodsCard {
  CharacterShopItem item;

  void Init(const CharacterShopItem& goods);
  void SetSelectUI(bool isOn) { Mark(isOn); }
  void OnClick_Select(bool isBuy);
  void Onclick_Buy();
};

// The fitting room: tries clothes on the player's character or on another one.
struct CharacterShopUI : GoodsTab {
  Ref<Object> equipStats;
  Ref<Button> allBuy;
  Ref<Label> uiSPPrice, uiClanPrice, uiCashPrice, uiSpeed, uiPoint, uiHeadshot, uiUpperBody, uiLowerBody;
  Prototype<CharacterItemObj> itemObj;

  void Init() override;
  void RefreshItems() override;
  void ShowAll() override { OnClick_Filter(curFilter); }
  void OnClick_Filter(int value) override;
  void SelectItem(const CharacterShopItem& item, bool isBuy);
  void Bought(const std::string& costume) { outfit.Bought(costume); }
  void OnClick_RightBtn();  // the next category
  void OnClcik_EquipInfo();
  void OnClick_Reset();
  void OnClick_AllBuy();
  std::vector<CharacterShopItem> GetSelectedItem() const { return outfit.ToBuy(); }

 private:
  void ShowOutfit();  // updates the marks, bonuses and prices
  Rows<CharacterItemObj> itemObjArr;
  int curFilter = int(equipType::Character);
  Outfit outfit;
  std::string SelectedCharacter;  // "" = the player's own
};
