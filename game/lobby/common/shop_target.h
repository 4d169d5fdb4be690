#pragma once
#include "game/common/data/sort_lobby_ui_item.h"

// The shop's pages, in the order of their buttons, and the categories of the Item and Money pages.
ENUM(eShopType, int, None, Capsule, Character, Weapon, Item, Money)
ENUM(eItemItemType, int, None, Item, Package, Cash)
ENUM(eCashItemType, int, None, SP, CASH, Package, Temp4, CapsuleCoin, SupplyCoin)

// Where to open the shop: at a page, or at one category of a page.
struct ShopTarget {
  eShopType page;
  int filter = 0;  // 0 = the page's default

  ShopTarget(eShopType type) : page(type) {}
  ShopTarget(weaponType type) : page(eShopType::Weapon), filter(int(type)) {}
  ShopTarget(equipType type) : page(eShopType::Character), filter(int(type)) {}
  ShopTarget(eItemItemType type) : page(eShopType::Item), filter(int(type)) {}
  ShopTarget(eCashItemType type) : page(eShopType::Money), filter(int(type)) {}
};
