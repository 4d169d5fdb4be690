#pragma once
#include "servers/server/game_server.h"

namespace servers {

// Adds a pass that has been paid for, unless the account already has it, and notifies the client.
void BuyPass(Player& player, int32_t tier);

}  // namespace servers
