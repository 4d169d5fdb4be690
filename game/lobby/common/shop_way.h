#pragma once
#include "game/ground/data/sort_lobby_ui_item.h"

// The shop's pages, in the order of their buttons, and the categories of the Item and Money pages.
ENUM(eShopType, int, None, Capsule, Character, Weapon, Item, Money)
ENUM(eItemItemType, int, None, Item, Package, Cash)
ENUM(eCashItemType, int, None, SP, CASH, Package, Temp4, CapsuleCoin, SupplyCoin)

// Where to open the shop: at a page, or at one category of a page.
struct ShopWay {
  eShopType page;
  int filter = 0;  // 0 = the page's default

  ShopWay(eShopType type) : page(type) {}
  ShopWay(weaponType type) : page(eShopType::Weapon), filter(int(type)) {}
  ShopWay(equipType type) : page(eShopType::Character), filter(int(type)) {}
  ShopWay(eItemItemType type) : page(eShopType::Item), filter(int(type)) {}
  ShopWay(eCashItemType type) : page(eShopType::Money), filter(int(type)) {}
};
