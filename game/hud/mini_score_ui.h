#pragma once
#include "engine/ui/widgets.h"
#include "game/data/enums.h"
#include "game/engine.h"

struct MiniSingleScoreUI : Component {
  Ref<Label> uiCondition, uiTime;
  Ref<Object> uiKillCnt, uiTopCnt;
};
struct MiniTeamScoreUI : Component {
  Ref<Label> uiCondition, uiTime;
  Ref<Object> blueWinCount, redWinCount;
};

// The score and the clock, always shown.
struct MiniScoreUI : Component {
  Ref<MiniSingleScoreUI> SingleUI;
  Ref<MiniTeamScoreUI> TeamUI;
  float GameTime = 0, timeValue = 0;  // counted down, and how much of it is over
  float RemainTime = 0;

  void InitMiniScore(EGameModeType, int /*goal*/, float /*seconds*/) {}
  void StartTimeUI(float) {}
  void StopTimeUI() {}
  void ScoreUp(int /*blue*/, int /*red*/) {}
  void SetTutorialCount(int) {}
};
