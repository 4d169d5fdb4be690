#pragma once
#include "localserver/server/game_server.h"

namespace localserver {

void EarnKeys(Player& player, int32_t kills);
void TellNewKeys(Player& player);  // back from a match

}  // namespace localserver
