#pragma once
#include "game/common/data/user_info.h"

// Reasons why a match can't begin, as text ids; 0 = none.
int WhyNotArmed(const LobbyUserData& user, EGameModeType mode);  // because of the player's weapon sets
int WhyNotStart(const GameRoomData& room, uint16_t captain);   // because of the room, when the captain starts the match
int WhyNotJoin(const GameRoomData& room, uint16_t latecomer);  // when joining a running match
