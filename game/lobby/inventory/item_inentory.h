#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/list_views.h"
#include "game/lobby/possessions/possession.h"

// The card of one thing that the player owns. A tap arms or dresses him with it.
struct Item_Inentory : Component {
  Ref<Label> ItemName, TypeText, TimeLeft, ItemCount;
  Ref<Image> ItemImage;
  Ref<Object> UseButton, EquitShow, Back, TimeTextBack, RepairImage;
  Colour EquitColor, NonEquitColor;  // of the name

  void GetmyInfo(const Possession& shown);
  void CheckEquit();  // marks what is in use
  void TouchItem();
  void TouchUes();
  void TouchView();

 private:
  void SetTimeText(uint32_t days);
  void ShowEquipped(bool on);
  Possession shows;
};

// All of them, however many: there are cards only for those that are seen.
struct PossessionList : recycleScrollView {
  void ShowAll(std::vector<Possession> possessions);
  void GetItemInfo(Object& cell, int index) override;
  void CheckEquit();  // on every card

 private:
  std::vector<Possession> all;
};
