#pragma once
#include "game/scenes/load_scene_manager.h"
#include "game/world/words.h"

// The first component of a map: the match.
struct Ingame : SceneBase {
  static inline Ref<Ingame> Instance;
  EGameModeType CurrentGameMode = EGameModeType::INVALID_MODE_TYPE;
  bool isIndividualMode = false;
  int CurrentRound = 1;
  // Where players begin, as the map names the places.
  std::vector<Ref<Object>> IndividualSpawnPosition, RedTeamSpawnPosition, BlueTeamSpawnPosition;

  void Created() override;
  void Initialize(eSceneType from) override;
};
