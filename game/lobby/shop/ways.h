#pragma once
#include "game/lobby/shop/catalogue.h"

// The shop's pages, in the order of the buttons at its edge.
ENUM(eShopType, int, None, Capsule, Character, Weapon, Item, Money)

// Into the shop: to a page, or to one kind of its goods. For LobbyTopUI::gotoInvenShop each has a number.
struct ShopWay {
  eShopType page;
  int filter = 0;  // 0: what the page begins with

  ShopWay(eShopType type) : page(type) {}
  ShopWay(weaponType type) : page(eShopType::Weapon), filter(int(type)) {}
  ShopWay(equipType type) : page(eShopType::Character), filter(int(type)) {}
  ShopWay(eItemItemType type) : page(eShopType::Item), filter(int(type)) {}
  bool operator==(const ShopWay&) const = default;

  static ShopWay Of(int number);
  int Number() const;
};
