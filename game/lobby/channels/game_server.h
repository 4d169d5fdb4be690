#pragma once
#include "game/ground/network/ask.h"
#include "messages/sign_in.h"

// What the way from the title into the lobby and the way to another game server have in common.

// Connects, and gives the server's answer. From an accepting one on, the player is there.
RoutineOf<std::optional<ConnectionAck>> EnterGameServer(std::string address, XQ_SERVER server, bool withKey);

// Lets the server tell all about the account; false when it doesn't. Without a nickname it tells less.
RoutineOf<bool> FetchAccount();

bool HasNickname();  // until somebody has chosen one, the account has one that nobody else could choose
