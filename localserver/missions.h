#pragma once
#include "localserver/game_server.h"

namespace localserver {

void CountForMissions(const World& world, Account& account, int32_t seconds, int32_t kills, int32_t headshots);

}  // namespace localserver
