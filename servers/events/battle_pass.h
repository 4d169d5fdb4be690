#pragma once
#include "servers/server/game_server.h"

namespace servers {

// Paid in the store; the client is told. Nothing happens when he has it already.
void BuyPass(Player& player, int32_t tier);

}  // namespace servers
