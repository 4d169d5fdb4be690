// What must be true in the lobby whenever nothing is pending. Each function returns the problems, one per line.
#pragma once
#include <string>
#include <vector>

#include "servers/app/servers.h"

std::string ScreenProblems();

// Shown texts that change when the screens write them again.
std::string OutdatedTexts();

// How the player's account, room, clan and channel differ from what the servers hold. `neighbours` are simulated
// players in the same channel.
std::string Differences(servers::Servers& servers, const std::string& account,
                        const std::vector<std::string>& neighbours);
std::string RoomDifference(servers::Servers& servers, const std::string& account);
