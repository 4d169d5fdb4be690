#pragma once
#include "localserver/server/game_server.h"

namespace localserver {

void TellMachines(Player& player);  // with what is left in them

}  // namespace localserver
