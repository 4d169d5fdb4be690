#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/rows.h"
#include "game/ground/ui/ui_base.h"
#include "messages/records.h"

// Asks for confirmation before a weapon is repaired, sold or dismantled. Care sends the request.
struct CarePopup : UIBase {
  Ref<Image> ItemImage;
  Ref<Label> Name;

  bool IsAbout(int serial) const { return MyIsn == serial; }

 protected:
  const XQ_ITEM& Show(int serial);
  int MyIsn = 0;
};

struct InventoryRepairPopup : CarePopup {
  Ref<Label> CostText, CouponText;
  std::array<Ref<Object>, 2> moneyIcons;  // cash, SP

  void OnOpen(std::vector<int> serials, bool isAllRepair);
  void TouchOK();

 private:
  std::vector<int> worn;
  int MyrePairCost = 0;
  bool AllRepair = false;
};

struct InventorySellPopup : CarePopup {
  Ref<Label> SellText;

  void OnOpen(int serial);
  void TouchOK();
};

struct InventoryDestoryPopup : CarePopup {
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

 private:
  Rows<item_Repurchase> rows;
};
