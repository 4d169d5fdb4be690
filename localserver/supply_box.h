// The supply boxes, which hold the season's prizes.
#pragma once
#include <cstdint>
#include <map>
#include <vector>

#include "game/messages/fields.h"

namespace localserver {

struct Player;

struct SupplyBox {              // of an account
  std::vector<int32_t> inside;  // ITEMIDs
  int32_t kills = 0;            // since the last key
  int32_t newKeys = 0;          // of which he hasn't read yet
  FIELDS(inside, kills, newKeys)
};

void EarnKeys(Player& player, int32_t kills);
void TellNewKeys(Player& player);  // back from a match

}  // namespace localserver
