#pragma once
#include "servers/server/game_server.h"

namespace servers {

void TellMachines(Player& player);  // with what is left in them

}  // namespace servers
