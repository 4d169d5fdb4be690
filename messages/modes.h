#pragma once
#include <cstdint>
#include <vector>

// Game modes, and their rules shared by client and servers.

#define GAME_MODES                                                                                                    \
  MODETYPE_SINGLE, MODETYPE_TEAM, MODETYPE_CLAN, MODETYPE_SINGLE_SNIPERX, MODETYPE_TEAM_SNIPERX,                      \
      MODETYPE_CLAN_SNIPERX, MODETYPE_GUNBBANG_TEAM, MODETYPE_TRAINING, MODETYPE_CTC, MODETYPE_TEAMSLAYER,            \
      MODETYPE_OCCUPY, MODETYPE_MANTOMAN, MODETYPE_CLAN_LADDER, MODETYPE_SINGLE_LADDER, MODETYPE_SNIPER,              \
      MODETYPE_SNIPER_SECONDARY, MODETYPE_CTC2, MODETYPE_ZOMBIE, MODETYPE_PISTOL, MODETYPE_ZOMBIE2, MODETYPE_OLYMPIC, \
      MODETYPE_PIRATE, MODETYPE_SHOTGUN, MODETYPE_WATERBOMB, MODETYPE_SINGLE_SNIPER, MODETYPE_TANK, MODETYPE_ROBOT,   \
      MODETYPE_KNIFE_TEAM, MODETYPE_KNIFE_SINGLE, MODETYPE_TUTORIAL, MODETYPE_EVENT, INVALID_MODE_TYPE = 255
enum class EGameModeType : uint8_t { GAME_MODES };

bool HasTeams(EGameModeType mode);
bool HasRounds(EGameModeType mode);
bool CountsPoints(EGameModeType mode);  // team points for kills
bool IsSolo(EGameModeType mode);        // a single player without opponents
bool IsIndividual(EGameModeType mode);  // no teams
bool IsForClans(EGameModeType mode);
bool HasMission(EGameModeType mode);  // a team mission, if the map has one

const std::vector<uint8_t>& VictoryConditions(EGameModeType mode);  // the captain chooses one

constexpr uint8_t desertCamp = 4, sniperValley = 61;  // map numbers (messages/maps.h)
enum class eMISSIONMODE { NONE = -1, BLASTING, ESCAPE, PLUNDER };
eMISSIONMODE MissionOn(int map);                   // for modes with teams and rounds
bool IsPlayedOn(EGameModeType mode, uint8_t map);  // if not, the room switches to the default map
uint8_t DefaultMap(EGameModeType mode);

float TimeLimitSeconds(EGameModeType mode);  // per round, or for the whole match in modes without rounds
double SpawnProtectionSeconds(EGameModeType mode);
