#pragma once
#include "messages/csv_table.h"

enum class Currency : uint8_t { Sp, Cash, SupplyKey, SupplyCoin, SilverCoin, GoldCoin, EventCoin, RealMoney };

// An offer and its price: one row of the shop tables in content/CSV, which have all prices.
//
//   CharacterShopList  characters and costumes    CashShopList   packs, coins and money
//   WeaponShopList     weapons                    EventShopList  items for event coins
//   ItemShopList       items and daily packages   PassShopList   battle passes, only in the phone's store
struct PriceTag {
  int32_t id = 0;   // ITEMID, used by purchase requests
  int32_t cid = 0;  // of the item
  std::string code, name;
  std::string weapon;  // ITEMCODE of the weapon in a pack
  Currency currency = Currency::Sp;
  int32_t price = 0;     // the reduced one during a sale
  int32_t days = 0;      // 0 = permanent
  int32_t discount = 0;  // percent, on days when it is one of the offers
  bool isInSale = false;
  bool isSold = false;  // false if the row is only there to be referenced

  static PriceTag Of(const CsvTable::Row& row);
};
