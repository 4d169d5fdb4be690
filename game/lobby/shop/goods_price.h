#pragma once
#include "engine/ui/widgets.h"
#include "game/lobby/shop/catalogue.h"

// For so many days it costs so much.
struct PeriodButton : Component {
  Ref<Label> price;
  std::array<Ref<Object>, 2> moneyIcons;  // cash, SP

  void Set(const ShopItem& goods, const ShopOffer& offer);
};

// What a thing costs, and the buttons that buy it.
struct GoodsPrice : Component {
  Ref<Object> once, forDays;  // one price, or a choice of them
  Ref<Label> uiPrice;
  std::array<Ref<Object>, 2> moneyIcons;  // cash, SP
  std::array<Ref<PeriodButton>, 2> periods;

  // `newRequest` asks the server for one of its offers, and the answer's handler closes the popup. Meanwhile the player
  // reads `newWaitingText`.
  void Set(const ShopItem& newGoods, std::function<void(int)> newRequest, int newWaitingText);
  void OnClick_Buy(int offer);

 private:
  ShopItem goods;
  std::function<void(int)> request;
  int waitingText = 0;
  Running waiting;
};
