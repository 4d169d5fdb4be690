#pragma once
#include "game/common/network/ask.h"
#include "messages/sign_in.h"

// Shared by the sign-in from the title and the change to another game server.

void LeaveSessionServer();

// Connects and returns the server's reply. If it accepts, the player is on that server from then on.
RoutineOf<std::optional<ConnectionAck>> EnterGameServer(std::string address, XQ_SERVER server, bool withKey);

// Requests all account data; false if it doesn't arrive. Accounts without a nickname get less of it.
RoutineOf<bool> FetchAccount();

bool HasNickname();  // new accounts have a placeholder that no player could choose
