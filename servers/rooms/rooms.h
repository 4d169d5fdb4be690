#pragma once
#include "servers/server/game_server.h"

namespace servers {

Room& MakeRoom(GameServer& server, uint8_t channel, const CreateRoomReq& request);
void Join(Player& player, Room& room);
void TellCreated(GameServer& server, const Room& room);  // tells the channel about a new room and its members
void TellJoined(Player& player);                         // tells the room and its channel about the newest member
void SwapTeams(GameServer& server, Room& room);
void LeaveRoom(Player& player);
void MoveToChannel(Player& player, uint8_t channel);  // even into one that the player may not enter
void LeaveChannel(Player& player);
void TellCaptain(GameServer& server, const Room& room);
void AnnouncePlayer(Player& player);  // tells the channel about a player who has entered or was renamed

}  // namespace servers
