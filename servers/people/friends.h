#pragma once
#include "servers/server/game_server.h"

namespace servers {

void TellFriendsGone(Player& player);                  // tells friends that the player has gone offline
void RemoveFriends(Shared& shared, Account& account);  // when the account is deleted

// Nicknames.
bool IsTaken(Player& player, const std::string& nickname);  // by somebody else
bool IsValidNickname(Player& player, const std::string& nickname);
void Rename(Shared& shared, Account& account, const std::string& nickname);  // also notifies friends

}  // namespace servers
