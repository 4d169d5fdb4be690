#pragma once
#include <string>

#include "messages/records.h"

// Displayed names of servers and channels.
std::string ServerName(int number, eGameServerType type);
std::string ServerName(int number);  // its type is known since the sign-in
std::string ChannelName(int number, CHANNEL_TYPE type);
std::string MyServerName();
std::string MyChannelName();
