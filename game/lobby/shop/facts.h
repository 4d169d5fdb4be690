#pragma once
#include "engine/render/pictures/picture.h"
#include "game/lobby/possessions/possession.h"
#include "game/lobby/shop/catalogue.h"
#include "messages/capsules.h"

// What there is to say of one thing. What is empty isn't shown.
struct Facts {
  std::string title, name;
  Asset<Picture> picture;  // for what is not seen in the round
  std::string rank, count, state, period, description;
  std::string weapon, costume;  // by its code: then there are values, or bonuses
  bool isWorn = false;          // by the player's character, who is shown

  // Before it is bought.
  static Facts Of(const WeaponShopItem& weapon);
  static Facts Of(const CharacterShopItem& item);  // somebody, or something to wear
  static Facts Of(const ItemShopItem& item);
  static Facts Of(const CashShopItem& item);

  static Facts Of(const SUB_CAPSULE_INFO& prize);
  static Facts Of(const Possession& owned);
};
