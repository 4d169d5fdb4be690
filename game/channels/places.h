#pragma once
#include <cstdint>
#include <string>

// How the player reads the names of servers and channels, on the selection screens and on the lobby's first screen.
std::string ServerName(int number, uint8_t type);
std::string ChannelName(int number, int type);
std::string MyServerName();
std::string MyChannelName();
