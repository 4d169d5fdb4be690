#pragma once
#include "servers/server/game_server.h"

namespace servers {

void TellGone(Player& player);                        // tells friends that the player has gone offline
void LeaveFriends(Shared& shared, Account& account);  // when the account is deleted

// Nicknames.
bool IsTaken(Player& player, const std::string& nickname);  // by somebody else
bool MayBeCalled(Player& player, const std::string& nickname);
void Rename(Shared& shared, Account& account, const std::string& nickname);  // also notifies friends

}  // namespace servers
