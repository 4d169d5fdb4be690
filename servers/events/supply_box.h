#pragma once
#include "servers/server/game_server.h"

namespace servers {

void EarnKeys(Player& player, int32_t kills);
void TellNewKeys(Player& player);  // after a match

}  // namespace servers
