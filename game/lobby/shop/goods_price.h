#pragma once
#include "engine/ui/widgets.h"
#include "game/lobby/shop/catalogue.h"

// A price for a number of days.
struct PeriodButton : Component {
  Ref<Label> price;
  std::array<Ref<Object>, 2> moneyIcons;  // cash, SP

  void Set(const ShopItem& goods, const ShopOffer& offer);
};

// An item's price, and the buttons that buy it.
struct GoodsPrice : Component {
  Ref<Object> once, forDays;  // a single price, a choice of durations
  Ref<Label> uiPrice;
  std::array<Ref<Object>, 2> moneyIcons;  // cash, SP
  std::array<Ref<PeriodButton>, 2> periods;

  // `newRequest` requests one of the offers; the reply's handler closes the popup. `newWaitingText` is shown in the
  // meantime.
  void Set(const ShopItem& newGoods, std::function<void(int)> newRequest, int newWaitingText);
  void OnClick_Buy(int offer);
  bool IsAffordable() const;

 private:
  ShopItem goods;
  std::function<void(int)> request;
  int waitingText = 0;
  RoutineHandle waiting;
};
