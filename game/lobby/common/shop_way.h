#pragma once
#include "game/ground/data/sort_lobby_ui_item.h"

// The shop's pages, in the order of the buttons at its edge, and the kinds of goods on the last two.
ENUM(eShopType, int, None, Capsule, Character, Weapon, Item, Money)
ENUM(eItemItemType, int, None, Item, Package, Cash)
ENUM(eCashItemType, int, None, SP, CASH, Package, Temp4, CapsuleCoin, SupplyCoin)

// Into the shop: to a page, or to one kind of its goods.
struct ShopWay {
  eShopType page;
  int filter = 0;  // 0: what the page begins with

  ShopWay(eShopType type) : page(type) {}
  ShopWay(weaponType type) : page(eShopType::Weapon), filter(int(type)) {}
  ShopWay(equipType type) : page(eShopType::Character), filter(int(type)) {}
  ShopWay(eItemItemType type) : page(eShopType::Item), filter(int(type)) {}
  ShopWay(eCashItemType type) : page(eShopType::Money), filter(int(type)) {}
};
