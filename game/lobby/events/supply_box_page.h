#pragma once
#include <functional>

#include "game/lobby/events/strip.h"
#include "game/lobby/events/supply_box_prizes.h"

// The supply box page. Its template is parts/events/supply_box.
struct SupplyBoxPage : Component {
  void Enter();  // its tab was selected; the page is shown once its data has arrived
  void Leave();  // the event page closes

  // The box, with its items in a strip.
  Ref<Object> box, boxContent;
  Ref<Strip> slot;
  Prototype<SupplyBoxItem> supplyBoxItem;
  std::array<Ref<Label>, 2> goodsText;  // coins, keys
  void OnClick_OpenSupplyBox();
  void OnClick_SupplyBox_Refresh();
  void OnClick_Buy_SupplyBox_Coin();
  void OnClick_SlotMove(bool isleft);

  // The list of everything that boxes can contain.
  Ref<SupplyBoxPrizes> itemListPopup;
  void OnClick_ItemListPopup(bool on);
  void OnClick_PercentageButton();
  bool AnswerBackKey();  // closes that list; false if it wasn't open

  // Updates from the server.
  void Get_SupplyBox_Item_Info(const std::vector<XQ_SUPPLYBOX_ITEM_INFO>& items);
  void Get_SupplyBox_Full_Item_Info(const std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO>& prizes);
  void ItemRefreshUI(int item_id, int left);
  void Receive_OpenSupplyBox(std::function<void()> show);  // shows the prize once the box has opened

  void Frame() override;

 private:
  void ShowBox();
  void RunOnAnyPage(Routine routine);
  Routine Open();
  Routine RequestPrize();
  Routine OpenBox();
  void ShowPrize();
  Routine Refresh();
  std::vector<XQ_SUPPLYBOX_ITEM_INFO> supplybox_item_info;
  Rows<SupplyBoxItem> sItemList;
  std::array<uint32_t, 2> goods = {~0u, ~0u};  // currently displayed
  std::function<void()> prize;
  RoutineHandle opening;  // of the page or the box; blocks requests
};

struct Popup_SupplyBoxMessageUI : UIBase {  // says why the box can't be opened
  enum Reason { TooFewKeys, NoCoin, TooLittleSp, NotAvailable };
  Ref<Label> messageText;
  void OnOpen(Reason reason);
};
