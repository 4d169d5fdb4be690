#pragma once
#include <cstdint>
#include <vector>

// The modes of matches, and the rules of each that a client and its servers share.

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
bool CountsPoints(EGameModeType mode);  // of the teams, for kills
bool IsAlone(EGameModeType mode);       // one player and his targets
bool IsIndividual(EGameModeType mode);  // each for himself
bool IsForClans(EGameModeType mode);
bool HasMission(EGameModeType mode);  // for the teams, where the map has one

const std::vector<uint8_t>& VictoryConditions(EGameModeType mode);  // among which a captain chooses

constexpr uint8_t desertCamp = 4, sniperValley = 61;  // of all maps (messages/maps.h)
enum class eMISSIONMODE { NONE = -1, BLASTING, ESCAPE, PLUNDER };
eMISSIONMODE MissionOn(int map);                   // what teams that play rounds fight for there
bool IsPlayedOn(EGameModeType mode, uint8_t map);  // else a room changes to its usual map by itself
uint8_t UsualMap(EGameModeType mode);

float SecondsToPlay(EGameModeType mode);      // a round, or all of it where there are none
double SecondsProtected(EGameModeType mode);  // from all harm, for who comes back to life
