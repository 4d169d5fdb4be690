#include "game/lobby/shop/item_shop_ui.h"

#include <algorithm>

#include "game/lobby/shop/popup_info.h"

COMPONENT(ItemItemObj, GoodsCard, DisCountSet, Onclick_Buy)
COMPONENT(ItemShopUI, GoodsTab, itemObj)

void ItemItemObj::Init(const ItemShopItem& goods) {
  item = goods;
  Show(item, "Item", IsOwned(item));
  engine::Show(DisCountSet, item.isSale);
}
void ItemItemObj::Onclick_Buy() { UIManager::OpenUI<Popup_Info>(item); }

void ItemShopUI::OnClick_Filter(int value) {
  ShowOnly(filterObjs, value - 1);
  std::vector<ItemShopItem> shown;
  for (const ItemShopItem& item : Catalogue::Get().items)
    if (item.itemType == eItemItemType(value)) shown.push_back(item);
  std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) { return a.offers[0].price < b.offers[0].price; });
  itemObjArr.Fill(itemViewTr, itemObj, shown);
  ToStart();
}
void ItemShopUI::RefreshItems() {
  for (auto& card : itemObjArr) card->Init(card->item);
}
