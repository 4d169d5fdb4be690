#include "messages/modes.h"

using enum EGameModeType;

bool HasTeams(EGameModeType mode) { return HasRounds(mode) || CountsPoints(mode); }
bool HasRounds(EGameModeType mode) { return mode == MODETYPE_TEAM || mode == MODETYPE_CLAN || mode == MODETYPE_SNIPER; }
bool CountsPoints(EGameModeType mode) { return mode == MODETYPE_TEAMSLAYER || mode == MODETYPE_EVENT; }
bool IsSolo(EGameModeType mode) { return mode == MODETYPE_TRAINING || mode == MODETYPE_TUTORIAL; }
bool IsIndividual(EGameModeType mode) { return mode == MODETYPE_SINGLE || IsSolo(mode); }
bool IsForClans(EGameModeType mode) {
  return mode == MODETYPE_CLAN || mode == MODETYPE_CLAN_LADDER || mode == MODETYPE_CLAN_SNIPERX;
}

const std::vector<uint8_t>& VictoryConditions(EGameModeType mode) {
  static const std::vector<uint8_t> kills = {5, 10, 15, 20, 25, 30}, rounds = {5, 6, 7, 8, 9, 10}, clan = {5}, none,
                                    targets = {5, 10, 15, 20, 25, 201}, points = {100, 150, 200};
  switch (mode) {
    case MODETYPE_SINGLE:
      return kills;
    case MODETYPE_TEAM:
    case MODETYPE_SNIPER:
      return rounds;
    case MODETYPE_CLAN:
      return clan;
    case MODETYPE_TRAINING:
      return targets;
    case MODETYPE_TEAMSLAYER:
    case MODETYPE_EVENT:
      return points;
    default:
      return none;
  }
}

eMISSIONMODE MissionOn(int map) {
  switch (map) {
    case 2:
    case 4:
    case 6:
    case 57:
    case 59:
      return eMISSIONMODE::BLASTING;
    case 5:
    case 60:
      return eMISSIONMODE::ESCAPE;
    case 3:
    case 18:
      return eMISSIONMODE::PLUNDER;
    default:
      return eMISSIONMODE::NONE;
  }
}
bool HasMission(EGameModeType mode) { return mode == MODETYPE_TEAM || mode == MODETYPE_CLAN; }
bool IsPlayedOn(EGameModeType mode, uint8_t map) {
  if (mode == MODETYPE_EVENT) return map == sniperValley;
  return map && (!HasMission(mode) || MissionOn(map) != eMISSIONMODE::NONE);
}
uint8_t DefaultMap(EGameModeType mode) { return mode == MODETYPE_EVENT ? sniperValley : desertCamp; }

float TimeLimitSeconds(EGameModeType mode) { return IsIndividual(mode) || CountsPoints(mode) ? 600 : 210; }
double SpawnProtectionSeconds(EGameModeType mode) { return mode == EGameModeType::MODETYPE_TEAMSLAYER ? 3 : .2; }
