#pragma once
#include "servers/server/game_server.h"

namespace servers {

// Once.
void GiveEmblem(Player& player, int32_t id);
void GiveTitle(Player& player, int32_t id);

}  // namespace servers
