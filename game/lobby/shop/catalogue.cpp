#include "game/lobby/shop/catalogue.h"

#include "engine/core/text.h"
#include "messages/bills.h"

namespace {

using Row = CSVManager::Row;

ShopItem Common(const Row& row, const char* price) {
  ShopItem item;
  item.offers = {{row.Int("ITEMID"), row.Int(price), row.Int("DURATION")}};
  item.itemCode = row.Text("ITEMCODE");
  item.itemName = row.Text("NAME");
  item.itemInfo = row.Int("INFO");
  item.isCash = LowerCase(row.Text("PRICE_TYPE")) == "c";
  item.isPeriod = LowerCase(row.Text("DURATION_TYPE")) == "p";
  if (row.Text("ISPAYMENT") == "1") item.product = StoreProductOf(item.itemName);
  return item;
}

// `make` says what one row offers, or nothing. A table's last row is the empty one after its last line break.
template <class Item, class F>
std::vector<Item> Read(CSVList table, F make) {
  std::vector<Item> all;
  CSVManager& tables = CSVManager::Instance();
  for (size_t i = 0; i + 1 < tables.Rows(table); ++i) {
    const Row row = tables.At(table, i);
    if (row.Text("EXPOSURE") == "0") continue;
    std::optional<Item> item = make(row);
    if (!item) continue;
    if (all.empty() || all.back().itemCode != item->itemCode) all.push_back(std::move(*item));
    else all.back().offers.push_back(item->offers[0]);
  }
  return all;
}

std::optional<CharacterShopItem> ReadCharacter(const Row& row) {
  CharacterShopItem item{Common(row, "PRICE"), equipType::Character};
  if (row.Text("SET") == "0") return item;
  const auto costume = CSVManager::Instance().Find(CSVList::Equipitems, "ITEMCODE", item.itemCode);
  if (!costume) return {};
  item.itemType = Sort_LobbyUIItem::GetEquitType(costume->Int("CHR_ITEM"));
  item.itemRank = costume->Int("RANK");
  return item;
}
std::optional<WeaponShopItem> ReadWeapon(const Row& row) {
  WeaponShopItem item{Common(row, "PRICE"), weaponType(row.Int("TYPE")), row.Int("SORT")};
  const auto weapon = CSVManager::Instance().Find(CSVList::Weapon, "ITEMCODE", item.itemCode);
  if (!weapon) return {};
  item.itemRank = weapon->Int("RANK");
  return item;
}
std::optional<ItemShopItem> ReadItem(const Row& row) {
  const bool isSale = row.Text("IS_SALE") == "1";
  return ItemShopItem{Common(row, isSale ? "ISSELL" : "PRICE"), eItemItemType(row.Int("ITEMTYPE")), isSale};
}

}  // namespace

Catalogue::Catalogue()
    : characters(Read<CharacterShopItem>(CSVList::CharacterShopList, ReadCharacter)),
      weapons(Read<WeaponShopItem>(CSVList::WeaponShopList, ReadWeapon)),
      items(Read<ItemShopItem>(CSVList::ItemShopList, ReadItem)) {
  // The first offer of this code is SP for watching an advert, which is no row of the shop.
  cash = Read<CashShopItem>(CSVList::CashShopList, [advert = true](const Row& row) mutable {
    std::optional<CashShopItem> item;
    if (row.Text("ITEMCODE") == "F067" && std::exchange(advert, false)) return item;
    item = CashShopItem{Common(row, "PRICE"), eCashItemType(row.Int("ITEMTYPE"))};
    return item;
  });
}

const Catalogue& Catalogue::Get() {
  static const Catalogue all;
  return all;
}
ShopOffer Catalogue::Coins(eCashItemType kind, bool forCash, int index) const {
  for (const CashShopItem& item : cash)
    if (item.itemType == kind && item.isCash == forCash && index-- == 0) return item.offers[0];
  return {};
}
