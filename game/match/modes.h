#pragma once
#include "game/data/enums.h"

// How the modes differ while they are played.
inline bool IsIndividual(EGameModeType mode) {
  using enum EGameModeType;
  return mode == MODETYPE_SINGLE || mode == MODETYPE_TRAINING || mode == MODETYPE_TUTORIAL;
}
inline bool HasRounds(EGameModeType mode) {
  using enum EGameModeType;
  return mode == MODETYPE_TEAM || mode == MODETYPE_CLAN || mode == MODETYPE_SNIPER;
}
inline bool CountsPoints(EGameModeType mode) {  // of the teams, for kills
  using enum EGameModeType;
  return mode == MODETYPE_TEAMSLAYER || mode == MODETYPE_EVENT;
}
inline float SecondsToPlay(EGameModeType mode) { return IsIndividual(mode) || CountsPoints(mode) ? 600 : 210; }
