#pragma once
#include "localserver/server/game_server.h"

namespace localserver {

// Paid in the store; the client is told. Nothing happens when he has it already.
void BuyPass(Player& player, int32_t tier);

}  // namespace localserver
