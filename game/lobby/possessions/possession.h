#pragma once
#include <string>

#include "engine/render/pictures/picture.h"

#include "game/ground/data/user_info.h"

ENUM(ItemType, int, Non, All, Weapon, Equipitems, Chatacter, WebItem)

// One thing that the player owns, as lists and popups show it.
struct Possession {
  ItemType type = ItemType::Non;
  int serial = 0;    // of an item for the account: its code
  std::string code;  // as the tables know it

  static Possession Of(const XQ_ITEM& item);  // a weapon or a costume
  static Possession Of(const XQ_CHARACTER& character);
  static Possession Of(const XQ_WEBITEM_DATA& item);

  std::string Name() const;  // "" when no table knows it
  Asset<Picture> Shown() const;
};

int ResalePrice(const XQ_ITEM& weapon);  // SP; 0: nobody buys it
