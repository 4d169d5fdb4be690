#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/render/pictures/picture.h"
#include "game/engine.h"

// The modes and maps of matches: what players call them, and what belongs together.
bool HasTeams(int mode);
std::string ModeName(int mode);
Asset<Picture> ModePicture(int mode);
const std::vector<uint8_t>& VictoryConditions(int mode);  // among which a captain chooses
std::string ConditionText(int condition, int mode);       // "5 rounds"
std::string MissionText(int mode, int map);
std::string MapName(int map);

constexpr uint8_t gameMaps[] = {4, 18, 5, 2, 57, 58, 49, 59, 60, 27, 61};  // in the order of the map picker
constexpr uint8_t desertCamp = 4, sniperValley = 61;
bool IsPlayedOn(int mode, int map);  // else the room changes to its usual map by itself
uint8_t UsualMap(int mode);
