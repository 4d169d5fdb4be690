#pragma once
#include "servers/server/game_server.h"

namespace servers {

void TellGone(Player& player);                        // to his friends
void LeaveFriends(Shared& shared, Account& account);  // the account ends

// Nicknames.
bool IsTaken(Player& player, const std::string& nickname);  // by somebody else
bool MayBeCalled(Player& player, const std::string& nickname);
void Rename(Shared& shared, Account& account, const std::string& nickname);  // his friends hear of it

}  // namespace servers
