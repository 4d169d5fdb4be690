#pragma once
#include <string>

#include "game/engine.h"
#include "messages/modes.h"

// Display names of game modes, missions and maps.
std::string ModeName(EGameModeType mode);
std::string ConditionText(int condition, EGameModeType mode);  // "5 rounds"
std::string MissionText(EGameModeType mode, int map);
std::string MapName(int map);
