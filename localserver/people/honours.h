#pragma once
#include "localserver/server/game_server.h"

namespace localserver {

// Once.
void GiveEmblem(Player& player, int32_t id);
void GiveTitle(Player& player, int32_t id);

}  // namespace localserver
