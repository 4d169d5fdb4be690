#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_manager.h"
#include "messages/offers.h"

// One thing at a lower price, perhaps for several lengths of time.
struct Event_Item {
  int cid = 0, discount = 0, group = 0;
  std::vector<int> prices;
  std::vector<int> state;  // not 0: it is the player's
};
std::vector<Event_Item> ByGroup(const std::vector<DiscountItem>& items);  // in the order in which groups first appear

void AskForOffers();        // of today, and which monthly packages run
Routine GreetWithOffers();  // whoever comes again, unless he owns them all or wants to see none today

// Today's three offers.
struct Popup_Event : UIBase {
  std::array<Ref<Label>, 3> itemName, itemPrice, itemDiscount, itemDPrice;
  std::array<Ref<Image>, 3> itemImages;
  std::array<Ref<Object>, 3> itemPossesion;
  Ref<Object> checkBox, checkOn;
  std::vector<Event_Item> itemIdList;

  void OnOpen() override;
  static bool CheckOpen();  // the player hasn't asked to be left alone today
  void SetData();
  void OnClick_Check();
  void OnClick_Confirm();
  void OnClick_Buy(int index);

 private:
  bool canOpen = true;
};
