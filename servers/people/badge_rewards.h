#pragma once
#include "servers/server/game_server.h"

namespace servers {

// No-ops if the player already has it.
void GiveEmblem(Player& player, int32_t id);
void GiveTitle(Player& player, int32_t id);

}  // namespace servers
