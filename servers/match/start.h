#pragma once
#include "servers/server/game_server.h"

namespace servers {

void StartMatch(GameServer& server, Room& room);
void BeginMatch(GameServer& server, Room& room);  // everybody has loaded the map
void JoinMatch(Player& player);                   // the running match of the player's room
void EndMatch(GameServer& server, Room& room);
bool HasClientInMatch(const GameServer& server, const Room& room);

// Sends what a match needs to know about the member, above all the equipment.
void SendMember(Player& receiver, const XQ_GAMEROOM_USERINFO& member);

}  // namespace servers
