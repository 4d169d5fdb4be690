#pragma once
#include "localserver/server/game_server.h"

namespace localserver {

void SendAccountData(Player& player);  // everything that belongs to the account, which ends the sign-in

}  // namespace localserver
