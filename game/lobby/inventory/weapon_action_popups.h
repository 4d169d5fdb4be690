#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_base.h"
#include "messages/records.h"

// Asks for confirmation before a weapon is repaired, sold or dismantled. WeaponActions sends the request.
struct WeaponActionPopup : UIBase {
  Ref<Image> ItemImage;
  Ref<Label> Name;

  bool IsAbout(int serial) const { return MyIsn == serial; }

 protected:
  const XQ_ITEM& Show(int serial);
  int MyIsn = 0;
};

struct InventoryRepairPopup : WeaponActionPopup {
  Ref<Label> CostText, CouponText;
  std::array<Ref<Object>, 2> moneyIcons;  // cash, SP

  void OnOpen(std::vector<int> serials, bool isAllRepair);
  void TouchOK();

 private:
  std::vector<int> worn;
  int MyrePairCost = 0;
  bool AllRepair = false;
};

struct InventorySellPopup : WeaponActionPopup {
  Ref<Label> SellText;

  void OnOpen(int serial);
  void TouchOK();
};

struct InventoryDestoryPopup : WeaponActionPopup {
  Ref<Label> DestoryInfo, Warning;

  void OnOpen(int serial);
  void TouchOK();
};

struct item_Repurchase : Component {
  Ref<Label> Type, Name;                  // name and price
  std::array<Ref<Object>, 2> moneyIcons;  // cash, SP
};

// Shop prices of the clothes that the character wears.
struct Popup_RepurchaseButton : UIBase {
  Ref<ScrollView> content;
  Ref<Object> none;
  Prototype<item_Repurchase> ScrollerItem;
  Ref<Label> Gold, Cash;

  void OnOpen() override;
  bool AvailableBuy() const;  // whether the player could buy each of them again; otherwise shows the reason

 private:
  Rows<item_Repurchase> rows;
};
