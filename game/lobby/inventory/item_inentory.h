#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/list_views.h"
#include "game/lobby/possessions/possession.h"

// The card of an item that the player owns. A tap equips it.
struct Item_Inentory : Component {
  Ref<Label> ItemName, TypeText, TimeLeft, ItemCount;
  Ref<Image> ItemImage;
  Ref<Object> UseButton, EquitShow, Back, TimeTextBack, RepairImage;
  Colour EquitColor, NonEquitColor;  // of the name

  void GetmyInfo(const Possession& shown);
  void CheckEquit();  // marks equipped items
  void TouchItem();
  void TouchUes();
  void TouchView();

 private:
  void SetTimeText(uint32_t days);
  void ShowEquipped(bool on);
  Possession shows;
};

// A list of any length; only the visible items have cards.
struct PossessionList : recycleScrollView {
  void ShowAll(std::vector<Possession> possessions);
  void GetItemInfo(Object& cell, int index) override;
  void CheckEquit();  // updates every card

 private:
  std::vector<Possession> all;
};
