#pragma once
#include "engine/render/pictures/picture.h"
#include "game/lobby/possessions/possession.h"
#include "game/lobby/shop/catalogue.h"
#include "messages/capsules.h"

// What popups show about an item. Empty fields are hidden.
struct ItemDetails {
  std::string title, name;
  Asset<Picture> picture;  // for items that aren't shown as a model
  std::string rank, count, state, period, description;
  std::string weapon, costume;  // item codes; add the weapon's stats or the bonuses of the clothes
  bool isWorn = false;          // shown on the player's character

  // Goods in the shop.
  static ItemDetails Of(const WeaponShopItem& weapon);
  static ItemDetails Of(const CharacterShopItem& item);  // a character or clothes
  static ItemDetails Of(const ItemShopItem& item);
  static ItemDetails Of(const CashShopItem& item);

  static ItemDetails Of(const SUB_CAPSULE_INFO& prize);
  static ItemDetails Of(const Possession& owned);
};
