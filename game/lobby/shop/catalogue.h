#pragma once
#include <string>
#include <vector>

#include "game/ground/data/csv_manager.h"
#include "game/lobby/common/shop_way.h"

// What the shop sells, as the tables have it. Rows of one code, one below the other, are offers of one thing.
struct ShopOffer {
  int id = 0, price = 0, days = 0;
};
struct ShopItem {
  std::vector<ShopOffer> offers;  // a card shows the first
  std::string itemCode, itemName;
  int itemRank = 0;       // 0: for everybody
  int itemInfo = 0;       // the text that describes it
  bool isCash = false;    // paid with cash, not with SP
  bool isPeriod = false;  // for days, not for good
  bool isSale = false;    // for less than usual
  std::string product;    // of the phone's store, where it is paid; "": for SP or cash
  bool HasChoice() const { return isPeriod && offers.size() > 1; }
};
struct CharacterShopItem : ShopItem {
  equipType itemType = equipType::None;
};
struct WeaponShopItem : ShopItem {
  weaponType itemType = weaponType::None;
  int itemSort = 0;  // those with more come first; 3 belongs to an event
};
struct ItemShopItem : ShopItem {
  eItemItemType itemType = eItemItemType::None;
};
struct CashShopItem : ShopItem {
  eCashItemType itemType = eCashItemType::None;
  std::string weapon;  // in a pack, its ITEMCODE
};

// In the tables' order.
struct Catalogue {
  std::vector<CharacterShopItem> characters;
  std::vector<WeaponShopItem> weapons;
  std::vector<ItemShopItem> items;
  std::vector<CashShopItem> cash;

  Catalogue();
  static const Catalogue& Get();
  ShopOffer Coins(eCashItemType kind, bool forCash, int index) const;  // an empty one where there are fewer
};
