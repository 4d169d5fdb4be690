#pragma once
#include "game/lobby/shop/shop_tab.h"

struct CashItemObj : GoodsCard {
  CashShopItem item;

  void Init(const CashShopItem& goods);
  void Onclick_Buy();
};

// Packages, coins and money.
struct CashShopUI : GoodsTab {
  Prototype<CashItemObj> itemObj;

  void Init() override { OnClick_Filter(int(eCashItemType::Package)); }
  void RefreshItems() override;
  void OnClick_Filter(int value) override;

 private:
  Rows<CashItemObj> itemObjArr;
};
