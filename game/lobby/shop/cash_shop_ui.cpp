#include "game/lobby/shop/cash_shop_ui.h"

#include <algorithm>

#include "game/lobby/shop/popup_info.h"

COMPONENT(CashItemObj, GoodsCard, Onclick_Buy)
COMPONENT(CashShopUI, GoodsTab, itemObj)

namespace {
using enum eCashItemType;
// Some types share a filter.
eCashItemType FilterOf(eCashItemType type) { return type == SP ? CASH : type == SupplyCoin ? CapsuleCoin : type; }
}  // namespace

void CashItemObj::Init(const CashShopItem& goods) {
  item = goods;
  Show(item, "Item", IsOwned(item));
}
void CashItemObj::Onclick_Buy() { UIManager::OpenUI<Popup_Info>(item); }

void CashShopUI::OnClick_Filter(int value) {
  const eCashItemType chosen = FilterOf(eCashItemType(value));
  ShowOnly(filterObjs, chosen == CASH ? 2 : chosen == CapsuleCoin ? 1 : 0);
  std::vector<CashShopItem> shown;
  for (const CashShopItem& item : Catalogue::Get().cash)
    if (FilterOf(item.itemType) == chosen) shown.push_back(item);
  std::stable_partition(shown.begin(), shown.end(),
                        [=](const CashShopItem& item) { return item.itemType == eCashItemType(value); });
  itemObjArr.Fill(itemViewTr, itemObj, shown);
  ToStart();
}
void CashShopUI::RefreshItems() {
  for (auto& card : itemObjArr) card->Init(card->item);
}
