#pragma once
#include <string>

#include "messages/modes.h"
#include "servers/match/bot_fighter.h"

// Simulates the first matches of sixty new players, each in a room with three bots. In team modes, one of the bots is
// on their side. Prints how many won their first match, their second, and so on.
void PlayNewcomers(int map, const std::string& name, EGameModeType mode, servers::BotSkill skill);
