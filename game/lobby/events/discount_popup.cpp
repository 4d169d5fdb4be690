/*
 * Offers today's discounts to returning players and leads from an offer to the shop's purchase
 * popup. Discounted items are grouped into offers, which are matched with the shop tables by CID
 * and with the catalogue by ITEMID. The popup shows a fixed number of offers and closes itself if
 * it has another number. Opting out is first a tick on the screen and is saved on confirming.
 */
#include "game/lobby/events/discount_popup.h"

#include <fmt/format.h>

#include "engine/app/preferences.h"
#include "game/common/data/opt_out.h"
#include "game/common/network/ask.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/events/season_popup.h"
#include "game/lobby/shop/owned.h"
#include "game/lobby/shop/popup_info.h"
#include "messages/find.h"
#include "messages/lobby.h"
#include "messages/price_tag.h"

static constexpr OptOut optOut{"EventItemOpenCheck", "EventItemOpenDate"};

COMPONENT(Popup_Event, UIBase, itemName, itemPrice, itemDiscount, itemDPrice, itemImages, itemPossesion, checkBox,
          checkOn, OnClick_Check, OnClick_Confirm, OnClick_Buy)

std::vector<Event_Item> ByGroup(const std::vector<DiscountItem>& items) {
  std::vector<Event_Item> groups;
  for (const DiscountItem& item : items) {
    // Looked up afresh for each item, since adding a group may move the others in memory. Groups
    // 7, 8, 7 with prices 100, 50, 180 become two offers: 7 with {100, 180} and 8 with {50}.
    Event_Item* group = FindBy(groups, &Event_Item::group, item.group);
    if (!group) group = &groups.emplace_back(Event_Item{item.cid, item.discount, item.group, {}, {}});
    group->prices.push_back(item.price);
    group->state.push_back(item.owned);
  }
  return groups;
}

// The row of the first duration on offer. All durations of an item share its CID; a single price is for the longest.
static std::optional<CsvTable::Row> FindRow(const Event_Item& offer) {
  for (CSVList shop : {CSVList::CashShopList, CSVList::ItemShopList}) {
    const CsvTable* table = CSVManager::Instance().Table(shop);
    std::vector<CsvTable::Row> rows = table ? table->Entries() : std::vector<CsvTable::Row>();
    std::erase_if(rows, [&](const CsvTable::Row& row) { return row.Int("CID") != offer.cid; });
    // Takes as many rows from the end as there are prices and returns the first of them: with four
    // rows, two prices give the third row and one price the last. ByGroup puts at least one price
    // in an offer, which keeps the index in range.
    if (!rows.empty()) return rows[rows.size() - std::min(rows.size(), offer.prices.size())];
  }
  return std::nullopt;
}
template <class Item>
static const Item* FindOffered(const std::vector<Item>& shop, int itemId) {
  for (const Item& item : shop)
    if (FindBy(item.offers, &ShopOffer::id, itemId)) return &item;
  return nullptr;
}
static bool IsOwned(const Event_Item& offer) {
  // Owning one duration is enough. If no state says so, the offer may still be a pack in the cash
  // shop, which is checked through the catalogue.
  if (std::any_of(offer.state.begin(), offer.state.end(), [](int state) { return state != 0; })) return true;
  const auto row = FindRow(offer);
  const CashShopItem* pack = row ? FindOffered(Catalogue::Get().cash, row->Int("ITEMID")) : nullptr;
  return pack && IsOwned(*pack);
}

void RequestOffers() {
  constexpr int32_t monthPackages[] = {252633, 252634};
  Send(PlatformDiscountItemListReq{});
  for (int32_t package : monthPackages) Send(PlatformCheckExistMonthPackageReq{package});
}

Routine ShowOffersOnReturn() {
  // Read before saving, so that the save can't change the answer.
  const bool isFirstVisit = !Preferences::Has(optOut.check);
  if (isFirstVisit) optOut.Save(true);  // let new players look around first
  // Set up before the request goes out, so that the reply can't slip by unnoticed.
  const Expected offers(PlatformDiscountItemListAck::id);
  RequestOffers();
  co_await Until([&] { return bool(offers); });
  const auto& items = UIManager::GetUI<Popup_Event>(true)->itemIdList;
  // With no offers, all_of is true and nothing counts as new, so an empty popup isn't opened.
  const bool hasNew = !std::all_of(items.begin(), items.end(), [](auto& offer) { return IsOwned(offer); });
  const Ref<LobbyTopUI> bar = UIManager::GetUI<LobbyTopUI>(true);
  // Checked after the wait, because the player may have started something else in the meantime.
  if (!bar->IsIdle()) co_return;
  if (Popup_ExchangeEvent::CheckOpen()) bar->OnClick_WarHorseEvent();
  else if (!isFirstVisit && hasNew && Popup_Event::CheckOpen()) UIManager::OpenUI<Popup_Event>();
}

void Popup_Event::OnOpen() {
  // canOpen is the opposite of the tick: the tick shows when the popup is not to open again today.
  // Players who have already opted out see the tick without the box.
  canOpen = CheckOpen();
  Show(checkBox, canOpen);
  Show(checkOn, !canOpen);
  Send(CheckBalanceReq{});
  SetData();
}
bool Popup_Event::CheckOpen() { return optOut.MayOpen(); }

void Popup_Event::SetData() {
  // The widgets are arrays of fixed size, so another number of offers would leave some unfilled or
  // run past their end.
  if (itemIdList.size() != itemName.size()) return OnClose();
  for (size_t i = 0; i < itemIdList.size(); ++i) {
    const Event_Item& offer = itemIdList[i];
    const auto row = FindRow(offer);
    const std::string name = row ? row->Text("NAME") : "";
    itemName[i]->SetText(name);
    itemPrice[i]->SetText(GetMoneyToString(row ? PriceTag::Of(*row).price : 0));
    itemDiscount[i]->SetText(fmt::format("-{}%", offer.discount));
    // The first price belongs to the row that FindRow picked, so the full price and the discounted
    // one are for the same duration.
    itemDPrice[i]->SetText(GetMoneyToString(offer.prices.front()));
    ShowPicture(*itemImages[i], GetShopImage("Item", name, true));
    Show(itemPossesion[i], IsOwned(offer));
  }
}
void Popup_Event::OnClick_Check() {
  canOpen = !canOpen;
  Show(checkOn, !canOpen);
}
void Popup_Event::OnClick_Confirm() {
  // The tick is saved here and not in OnClick_Check, so closing the popup another way leaves the
  // saved choice alone.
  optOut.Save(canOpen);
  OnClose();
}

template <class Item>
static bool Describe(const std::vector<Item>& shop, int itemId, const std::vector<int>& prices) {
  const Item* found = FindOffered(shop, itemId);
  if (!found) return false;
  // Works on a copy, so the catalogue keeps its regular prices.
  Item item = *found;
  // Drops the durations before the offered one; the resize below then cuts the rest to the number
  // of prices. With ids 11, 12, 13, 14, an itemId of 13 and prices {90, 150}, 13 costs 90 and 14
  // costs 150.
  item.offers.erase(item.offers.begin(), std::find_if(item.offers.begin(), item.offers.end(),
                                                      [=](const ShopOffer& one) { return one.id == itemId; }));
  item.offers.resize(std::min(item.offers.size(), prices.size()));
  for (size_t i = 0; i < item.offers.size(); ++i) item.offers[i].price = prices[i];
  UIManager::OpenUI<Popup_Info>(item, true);
  return true;
}
void Popup_Event::OnClick_Buy(int index) {
  if (index < 0 || size_t(index) >= itemIdList.size()) return;
  const Event_Item& offer = itemIdList[size_t(index)];
  const auto row = FindRow(offer);
  if (!row) return;
  const int id = row->Int("ITEMID");
  // The ordinary shop is tried if the cash shop doesn't have the item, the same order as in
  // FindRow.
  if (!Describe(Catalogue::Get().cash, id, offer.prices)) Describe(Catalogue::Get().items, id, offer.prices);
}
