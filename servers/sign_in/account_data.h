#pragma once
#include "servers/server/game_server.h"

namespace servers {

void SendAccountData(Player& player);  // everything that belongs to the account, which ends the sign-in

}  // namespace servers
