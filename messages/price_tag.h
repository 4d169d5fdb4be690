#pragma once
#include "messages/csv_table.h"

enum class Currency : uint8_t { Sp, Cash, SupplyKey, SupplyCoin, SilverCoin, GoldCoin, EventCoin, RealMoney };

// What is sold, and for how much: one row of the shops' tables in content/CSV, where all prices stand.
//
//   CharacterShopList  characters and costumes    CashShopList   packs, coins and money
//   WeaponShopList     weapons                    EventShopList  for the coins of the season's event
//   ItemShopList       items and daily packages   PassShopList   battle passes, only in the phone's store
struct PriceTag {
  int32_t id = 0;   // ITEMID, by which it is asked for
  int32_t cid = 0;  // of the thing
  std::string code, name;
  std::string weapon;  // in a pack, its ITEMCODE
  Currency currency = Currency::Sp;
  int32_t price = 0;     // in a sale, the lower one
  int32_t days = 0;      // 0: for good
  int32_t discount = 0;  // per cent, on days on which it is one of the offers
  bool isInSale = false;
  bool isSold = false;  // else it is only named somewhere

  static PriceTag Of(const CsvTable::Row& row);
};
