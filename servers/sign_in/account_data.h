#pragma once
#include "servers/server/game_server.h"

namespace servers {

void SendAccountData(Player& player);  // all data of the account, which completes the sign-in

}  // namespace servers
