#pragma once
#include "game/scenes/load_scene_manager.h"
#include "game/world/words.h"

// The first component of a map: the match.
struct Ingame : SceneBase {
  static inline Ref<Ingame> Instance;
  EGameModeType CurrentGameMode = EGameModeType::INVALID_MODE_TYPE;
  bool isIndividualMode = false;
  int CurrentRound = 1;
  std::vector<Ref<Object>> IndividualSpawnPosition, RedTeamSpawnPosition, BlueTeamSpawnPosition;

  void Created() override { Instance = this; }
  void Initialize(eSceneType from) override;
};
