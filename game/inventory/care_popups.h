#pragma once
#include "engine/ui/widgets.h"
#include "game/ui/rows.h"
#include "game/ui/ui_base.h"

// Questions before something is done to a weapon; care.h does it.

struct InventoryRepairPopup : UIBase {
  Ref<Label> CostText, CouponText;

  void OnOpen(std::vector<int> serials, bool isAllRepair);
  bool IsAbout(int serial) const { return MyIsn[0] == serial; }
  void TouchOK();

 private:
  std::vector<int> MyIsn;
  int MyrePairCost = 0;
  bool AllRepair = false;
};

struct InventorySellPopup : UIBase {
  Ref<Label> SellText;

  void OnOpen(int serial, int price);
  bool IsAbout(int serial) const { return Myisn == serial; }
  void TouchOK();

 private:
  int Myisn = 0;
};

struct InventoryDestoryPopup : UIBase {
  Ref<Label> DestoryInfo, Name;
  Ref<Image> ItemImage;

  void OnOpen(int serial);
  bool IsAbout(int serial) const { return MyIsn == serial; }
  void TouchOK();

 private:
  int MyIsn = 0;
};

struct item_Repurchase : Component {
  Ref<Label> Type, Name;  // what, and for how much
};

// What the clothes that are worn cost in the shop.
struct Popup_RepurchaseButton : UIBase {
  Ref<ScrollView> content;
  Prototype<item_Repurchase> ScrollerItem;
  Ref<Label> Gold, Cash;

  void OnOpen() override;

 private:
  Rows<item_Repurchase> rows;
};
