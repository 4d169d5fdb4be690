#include "game/lobby/shop/catalogue.h"

#include "messages/bills.h"
#include "messages/price_tag.h"

namespace {

using Row = CSVManager::Row;

// `make` completes the item of a row, or returns nullopt to skip it.
template <class Item, class F>
std::vector<Item> Read(CSVList shop, F make) {
  std::vector<Item> all;
  const CsvTable* table = CSVManager::Instance().Table(shop);
  for (const Row& row : table ? table->Entries() : std::vector<Row>()) {
    const PriceTag tag = PriceTag::Of(row);
    if (!tag.isSold) continue;
    const bool isRealMoney = tag.currency == Currency::RealMoney;
    std::optional<Item> item = make(row, ShopItem{.offers = {{tag.id, tag.price, tag.days}},
                                                  .itemCode = tag.code,
                                                  .itemName = tag.name,
                                                  .itemInfo = row.Int("INFO"),
                                                  .isCash = tag.currency != Currency::Sp,
                                                  .isPeriod = tag.days > 0,
                                                  .isSale = tag.isInSale,
                                                  .product = isRealMoney ? StoreProductOf(tag.name) : ""});
    if (!item) continue;
    if (all.empty() || all.back().itemCode != item->itemCode) all.push_back(std::move(*item));
    else all.back().offers.push_back(item->offers[0]);
  }
  return all;
}

std::optional<CharacterShopItem> ReadCharacter(const Row& row, const ShopItem& goods) {
  CharacterShopItem item{goods, equipType::Character};
  if (row.Text("SET") == "0") return item;
  const auto costume = CSVManager::Instance().Find(CSVList::Equipitems, "ITEMCODE", item.itemCode);
  if (!costume) return {};
  item.itemType = Sort_LobbyUIItem::GetEquitType(costume->Int("CHR_ITEM"));
  item.itemRank = costume->Int("RANK");
  return item;
}
std::optional<WeaponShopItem> ReadWeapon(const Row& row, const ShopItem& goods) {
  WeaponShopItem item{goods, weaponType(row.Int("TYPE")), row.Int("SORT")};
  const auto weapon = CSVManager::Instance().Find(CSVList::Weapon, "ITEMCODE", item.itemCode);
  if (!weapon) return {};
  item.itemRank = weapon->Int("RANK");
  return item;
}
std::optional<ItemShopItem> ReadItem(const Row& row, const ShopItem& goods) {
  return ItemShopItem{goods, eItemItemType(row.Int("ITEMTYPE"))};
}
std::optional<CashShopItem> ReadCash(const Row& row, const ShopItem& goods) {
  return CashShopItem{goods, eCashItemType(row.Int("ITEMTYPE")), row.Text("WEAPON")};
}

}  // namespace

Catalogue::Catalogue()
    : characters(Read<CharacterShopItem>(CSVList::CharacterShopList, ReadCharacter)),
      weapons(Read<WeaponShopItem>(CSVList::WeaponShopList, ReadWeapon)),
      items(Read<ItemShopItem>(CSVList::ItemShopList, ReadItem)),
      cash(Read<CashShopItem>(CSVList::CashShopList, ReadCash)) {}

const Catalogue& Catalogue::Get() {
  static const Catalogue all;
  return all;
}
ShopOffer Catalogue::Coins(eCashItemType kind, bool forCash, int index) const {
  for (const CashShopItem& item : cash)
    if (item.itemType == kind && item.isCash == forCash && index-- == 0) return item.offers[0];
  return {};
}
