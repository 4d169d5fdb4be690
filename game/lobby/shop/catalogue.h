#pragma once
#include <string>
#include <vector>

#include "game/common/data/csv_manager.h"
#include "game/lobby/common/shop_target.h"

// The shop's goods, from the tables. Consecutive rows with the same item code are offers of one item.
struct ShopOffer {
  int id = 0, price = 0, days = 0;
};
struct ShopItem {
  std::vector<ShopOffer> offers;  // cards show the first one
  std::string itemCode, itemName;
  int itemRank = 0;       // required rank; 0 = none
  int itemInfo = 0;       // text id of the description
  bool isCash = false;    // costs cash instead of SP
  bool isPeriod = false;  // for some days instead of permanently
  bool isSale = false;    // reduced price
  std::string product;    // product in the phone's store; "" if it costs SP or cash
  bool HasChoice() const { return isPeriod && offers.size() > 1; }
};
struct CharacterShopItem : ShopItem {
  equipType itemType = equipType::None;
};
struct WeaponShopItem : ShopItem {
  weaponType itemType = weaponType::None;
  int itemSort = 0;  // higher values come first; 3 belongs to an event
};
struct ItemShopItem : ShopItem {
  eItemItemType itemType = eItemItemType::None;
};
struct CashShopItem : ShopItem {
  eCashItemType itemType = eCashItemType::None;
  std::string weapon;  // ITEMCODE of the weapon in a pack
};

// All goods, in the order of the tables.
struct Catalogue {
  std::vector<CharacterShopItem> characters;
  std::vector<WeaponShopItem> weapons;
  std::vector<ItemShopItem> items;
  std::vector<CashShopItem> cash;

  Catalogue();
  static const Catalogue& Get();
  ShopOffer Coins(eCashItemType kind, bool forCash, int index) const;  // empty if there are fewer
};
