#pragma once
#include "localserver/server/game_server.h"

namespace localserver {

Room& MakeRoom(GameServer& server, uint8_t channel, const CreateRoomReq& request);
void Join(Player& player, Room& room);
void LeaveRoom(Player& player);
void LeaveChannel(Player& player);

}  // namespace localserver
