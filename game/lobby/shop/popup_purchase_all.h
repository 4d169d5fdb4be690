#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/shop/catalogue.h"

// An item of the outfit, with the duration that the player chooses.
struct PurchaseItem : Component {
  Ref<Image> own;
  Ref<Label> uiName, uiPeriod, uiPrice;
  Ref<Button> shorter, longer;
  std::array<Ref<Object>, 2> moneyIcons;  // cash, SP

  struct Choice {
    CharacterShopItem item;
    size_t offer = 0;
    const ShopOffer& Offer() const { return item.offers[offer]; }
  } choice;
  void Init(const Choice& shown);
  void OnClick_Period(int step);
  void OnClick_Item();  // shows a large picture of it
  void OnClick_Minus();
};

struct Popup_PurchaseAll : UIBase {
  Ref<Object> itemViewTr, noItemTxt;
  Prototype<PurchaseItem> itemObj;
  Ref<Image> uiImage;
  Ref<Label> uiSP, uiClan, uiCASH;
  bool isDelay = false;  // more replies follow; only the last one shows a message

  void OnOpen(const std::vector<CharacterShopItem>& items);
  void OnClose() override;
  void OnClick_PurchaseAll();
  void SetPrice();
  void Remove(const std::string& code);

 private:
  void Fill(const std::vector<PurchaseItem::Choice>& choices);
  std::vector<PurchaseItem::Choice> Choices() const;
  Routine Purchase();
  Rows<PurchaseItem> itemObjArr;
  int iSP = 0, iCash = 0;
};
