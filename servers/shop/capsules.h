#pragma once
#include "servers/server/game_server.h"

namespace servers {

void TellMachines(Player& player);  // with their remaining capsules

}  // namespace servers
