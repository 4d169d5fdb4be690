#pragma once
#include <string>

#include "messages/records.h"

// How the player reads the names of servers and channels, on the selection screens and on the lobby's first screen.
std::string ServerName(int number, eGameServerType type);
std::string ChannelName(int number, CHANNEL_TYPE type);
std::string MyServerName();
std::string MyChannelName();
