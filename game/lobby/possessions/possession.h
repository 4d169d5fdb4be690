#pragma once
#include <string>

#include "engine/render/pictures/picture.h"

#include "game/common/data/user_info.h"

ENUM(ItemType, int, Non, All, Weapon, Equipitems, Chatacter, WebItem)

// Something that the player owns, as lists and popups show it.
struct Possession {
  ItemType type = ItemType::Non;
  int serial = 0;    // item code for a WebItem
  std::string code;  // key in the tables

  static Possession Of(const XQ_ITEM& item);  // a weapon or a costume
  static Possession Of(const XQ_CHARACTER& character);
  static Possession Of(const XQ_WEBITEM_DATA& item);

  std::string Name() const;       // in the tables; "" if none has it
  std::string ShownName() const;  // for players
  Asset<Picture> GetPicture() const;
};

int ResalePrice(const XQ_ITEM& weapon);  // in SP; 0 = can't be sold
