#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/shop/odds_pages.h"
#include "messages/supply_box.h"

struct SupplyBoxItem : Component {  // one of the season's prizes
  Ref<Label> nameText, quantityLeftText;
  Ref<Image> itemImage;
  std::array<Ref<Object>, 3> BoxBG;        // common, rare, top
  std::array<Ref<Image>, 3> refreshImage;  // top, rare, common; flashes when the item is new in the box

  void Init(const XQ_SUPPLYBOX_FULL_ITEM_INFO& prize);
  void Flash();

 private:
  Routine Fade(Ref<Image> flash);
  size_t type = 0;
};

// Everything that the season's boxes can contain, by grade.
struct SupplyBoxPrizes : Component {
  std::array<Ref<Object>, 3> Type_ItemList, itemListSelectBtn, listContents;
  std::array<Ref<Label>, 3> itemListBoxText;
  Prototype<SupplyBoxItem> supplyBoxViewItem;
  void Fill(const std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO>& prizes);
  const std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO>& All() const { return supplybox_full_item_info; }
  void OnClick_ItemList(int typeNum);
  // The same for templates without tabs, whose buttons open and close the list of top or rare prizes.
  void OnClick_RareItemListOnOff(bool check);
  void OnClick_CommonItemListOnOff(bool check);

 private:
  std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO> supplybox_full_item_info;
  std::array<Rows<SupplyBoxItem>, 3> sfullItemList;
};

struct Popup_PercentagePage : UIBase {  // chances of the season's prizes
  std::array<Ref<OddsList>, 3> lists;
  void OnOpen(const std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO>& prizes);
};
