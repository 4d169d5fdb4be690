#pragma once
#include "game/lobby/shop/shop_tab.h"

struct ItemItemObj : GoodsCard {
  Ref<Object> DisCountSet;
  ItemShopItem item;

  void Init(const ItemShopItem& goods);
  void Onclick_Buy();
};

struct ItemShopUI : GoodsTab {
  Prototype<ItemItemObj> itemObj;

  void Init() override { OnClick_Filter(int(eItemItemType::Item)); }
  void RefreshItems() override;
  void OnClick_Filter(int value) override;

 private:
  Rows<ItemItemObj> itemObjArr;
};
