#pragma once
#include "servers/server/game_server.h"

namespace servers {

Room& MakeRoom(GameServer& server, uint8_t channel, const CreateRoomReq& request);
void Join(Player& player, Room& room);
void LeaveRoom(Player& player);
void LeaveChannel(Player& player);
void TellCaptain(GameServer& server, const Room& room);
void Introduce(Player& player);  // to all in his channel, when he comes and when he is called otherwise

}  // namespace servers
