#pragma once
#include "game/scenes/load_scene_manager.h"

// The first component of a map: the match.
struct Ingame : SceneBase {
  static inline Ref<Ingame> Instance;
  EGameModeType CurrentGameMode = EGameModeType::INVALID_MODE_TYPE;

  void Created() override { Instance = this; }
  void Initialize(eSceneType from) override;
};
