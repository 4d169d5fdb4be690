#pragma once
#include <string>

#include "game/engine.h"
#include "messages/modes.h"

// What players call the modes, goals and maps of matches.
std::string ModeName(EGameModeType mode);
std::string ConditionText(int condition, EGameModeType mode);  // "5 rounds"
std::string MissionText(EGameModeType mode, int map);
int MissionText(eMISSIONMODE mission);  // what there is to do; 0: nothing
std::string MapName(int map);
