#pragma once
#include <string>

#include "messages/modes.h"
#include "servers/match/bot_fighter.h"

// Sixty people play their first matches, each against three bots, or with one of them against two. Tells how many won
// their first one, their second one and so on.
void PlayNewcomers(int map, const std::string& name, EGameModeType mode, servers::BotSkill skill);
