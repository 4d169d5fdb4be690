#pragma once
#include "game/ground/data/user_info.h"

// What a server gives goes into the player's record. Messages differ in what they do to a thing that is there already.

enum class Durability {
  Full,       // new or repaired
  Kept,       // as it was; a new thing is whole
  KeptOrNone  // as it was; a new thing has none
};
XQ_ITEM& GrantItem(int serial, const std::string& code, uint32_t timeleft, Durability durability = Durability::Full);

// For days, or one more of what is there for good.
XQ_WEBITEM_DATA& GrantWebItem(uint32_t code, uint32_t timeleft);
// The same, but the time of what is there already stays.
XQ_WEBITEM_DATA& GrantCountedItem(uint32_t code, uint32_t timeleft = forEver);
