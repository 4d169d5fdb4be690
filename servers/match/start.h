#pragma once
#include "servers/server/game_server.h"

namespace servers {

void StartMatch(GameServer& server, Room& room);
void BeginMatch(GameServer& server, Room& room);  // all have loaded it
void JoinMatch(Player& player);                   // his room's, which runs
void EndMatch(GameServer& server, Room& room);
bool HasClientInMatch(const GameServer& server, const Room& room);

}  // namespace servers
