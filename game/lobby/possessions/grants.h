#pragma once
#include "game/common/data/user_info.h"

// Adds what a server grants to the player's record. Messages differ in what they do to an item that is already owned.

enum class Durability {
  Full,       // new or repaired
  Kept,       // unchanged; full for a new item
  KeptOrNone  // unchanged; 0 for a new item
};
XQ_ITEM& GrantItem(int serial, const std::string& code, uint32_t timeleft, Durability durability = Durability::Full);

// Adds an item for some days, or one more of a permanent item.
XQ_WEBITEM_DATA& GrantWebItem(uint32_t code, uint32_t timeleft);
// The same, but an item that is already owned keeps its remaining time.
XQ_WEBITEM_DATA& GrantCountedItem(uint32_t code, uint32_t timeleft = permanentDays);
