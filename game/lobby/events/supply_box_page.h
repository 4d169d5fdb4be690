#pragma once
#include <functional>

#include "game/lobby/events/strip.h"
#include "game/lobby/events/supply_box_prizes.h"

// The page of the supply box, in parts/events/supply_box.
struct SupplyBoxPage : Component {
  void Enter();  // its tab is chosen; the page is shown when there is something to see
  void Leave();  // the event page closes

  // The box, whose things lie in a strip.
  Ref<Object> box, boxContent;
  Ref<Strip> slot;
  Prototype<SupplyBoxItem> supplyBoxItem;
  std::array<Ref<Label>, 2> goodsText;  // coins, keys
  void OnClick_OpenSupplyBox();
  void OnClick_SupplyBox_Refresh();
  void OnClick_Buy_SupplyBox_Coin();
  void OnClick_SlotMove(bool isleft);

  // Everything that boxes can hold.
  Ref<SupplyBoxPrizes> itemListPopup;
  void OnClick_ItemListPopup(bool on);
  void OnClick_PercentageButton();
  bool AnswerBackKey();  // closes it; false: it wasn't open

  // What the server tells.
  void Get_SupplyBox_Item_Info(const std::vector<XQ_SUPPLYBOX_ITEM_INFO>& items);
  void Get_SupplyBox_Full_Item_Info(const std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO>& prizes);
  void ItemRefreshUI(int item_id, int left);
  void Receive_OpenSupplyBox(std::function<void()> show);  // the prize, once the lid is open

  void Frame() override;

 private:
  void ShowBox();
  void RunOnAnyPage(Routine story);
  Routine Open();
  Routine OpenBox();
  void ShowPrize();
  Routine Refresh();
  std::vector<XQ_SUPPLYBOX_ITEM_INFO> supplybox_item_info;
  Rows<SupplyBoxItem> sItemList;
  std::array<uint32_t, 2> goods = {~0u, ~0u};  // as shown
  std::function<void()> prize;
  Running asking;  // nothing else can be asked for meanwhile
};

struct Popup_SupplyBoxMessageUI : UIBase {  // why the box stays shut
  enum Why { TooFewKeys, NoCoin, TooLittleSp };
  Ref<Label> messageText;
  void OnOpen(Why why);
};
