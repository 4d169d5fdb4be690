#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_manager.h"
#include "messages/offers.h"

// A discounted item, perhaps with several durations.
struct Event_Item {
  int cid = 0, discount = 0, group = 0;
  std::vector<int> prices;
  std::vector<int> state;  // not 0 = the player owns it
};
std::vector<Event_Item> ByGroup(const std::vector<DiscountItem>& items);  // in order of first appearance

void RequestOffers();  // requests today's offers, and whether monthly packages are active
// Shows the offers to returning players, unless they own them all or opted out today. Players who want to see the
// season event after the sign-in see that instead.
Routine ShowOffersOnReturn();

// Today's three offers.
struct Popup_Event : UIBase {
  std::array<Ref<Label>, 3> itemName, itemPrice, itemDiscount, itemDPrice;
  std::array<Ref<Image>, 3> itemImages;
  std::array<Ref<Object>, 3> itemPossesion;
  Ref<Object> checkBox, checkOn;
  std::vector<Event_Item> itemIdList;

  void OnOpen() override;
  static bool CheckOpen();  // false if the player has opted out for today
  void SetData();
  void OnClick_Check();
  void OnClick_Confirm();
  void OnClick_Buy(int index);

 private:
  bool canOpen = true;
};
