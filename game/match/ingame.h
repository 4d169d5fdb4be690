#pragma once
#include <map>

#include "game/scenes/load_scene_manager.h"
#include "game/world/character.h"

// The first component of a map: the match.
struct Ingame : SceneBase {
  static inline Ref<Ingame> Instance;
  EGameModeType CurrentGameMode = EGameModeType::INVALID_MODE_TYPE;
  bool isIndividualMode = false;
  int CountForVictory = 0;
  int CurrentRound = 1;
  std::map<eTEAMFLAG, std::vector<Ref<Character>>> TeamInfo;  // who plays: both teams, or INDIVIDUAL alone
  std::map<eTEAMFLAG, int> TeamPlayInfo;                      // rounds or points of both teams
  // Where players begin, as the map names the places.
  std::vector<Ref<Object>> IndividualSpawnPosition, RedTeamSpawnPosition, BlueTeamSpawnPosition;

  void Created() override;
  void Started() override;
  void Initialize(eSceneType from) override;
};
