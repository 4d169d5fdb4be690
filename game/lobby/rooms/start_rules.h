#pragma once
#include "game/ground/data/user_info.h"

// What stands against a match, as the number of the text that says it; 0: nothing.
int WhyNotArmed(const LobbyUserData& user, EGameModeType mode);  // the player's weapon sets
int WhyNotStart(const GameRoomData& room, uint16_t captain);     // the room, if the captain wants to begin
int WhyNotJoin(const GameRoomData& room, uint16_t latecomer);    // a match that runs already
