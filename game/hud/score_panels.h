#pragma once
#include "game/data/enums.h"
#include "game/world/character.h"

// Who has killed how many: the large board. The players are those of Ingame::TeamInfo.
struct ScoreUI : Component {
  void Init(EGameModeType) {}
  void RefreshScoreData() {}
  void UpdateDeadUser(Character&, bool /*isDead*/) {}
};

// The small one with the clock, always shown.
struct MiniScoreUI : Component {
  float GameTime = 0, timeValue = 0;  // counted down, and how much of it is over
  float RemainTime = 0;

  void InitMiniScore(EGameModeType, int /*goal*/, float /*seconds*/) {}
  void StartTimeUI(float) {}
  void StopTimeUI() {}
  void ScoreUp(int /*blue*/, int /*red*/) {}
  void SetTutorialCount(int) {}
};

struct KillLogUI : Component {
  void AddKillLog(Character* /*killer*/, Character& /*dead*/, const std::string& /*weapon*/) {}
};
