#pragma once
#include "engine/ui/widgets.h"
#include "game/match/characters/character.h"
#include "messages/modes.h"

struct MiniSingleScoreUI : Component {
  Ref<Label> uiCondition, uiTime;
  Ref<Object> uiKillCnt, uiTopCnt;
};
struct MiniTeamScoreUI : Component {
  Ref<Label> uiCondition, uiTime;
  Ref<Object> blueWinCount, redWinCount;
  Ref<Object> blueIsMine, redIsMine;  // mark the player's own team
};

// The score and the clock, always visible.
struct MiniScoreUI : Component {
  Ref<MiniSingleScoreUI> SingleUI;
  Ref<MiniTeamScoreUI> TeamUI;
  float GameTime = 0, timeValue = 0;  // seconds: length of the countdown, elapsed time
  float RemainTime = -10;             // whole seconds

  void InitMiniScore(EGameModeType mode, int goal, float seconds);
  void StartTimeUI(float seconds);
  void StopTimeUI() { isRunning = false; }  // until StartTimeUI()
  bool IsRunning() const { return isRunning; }
  void ScoreUp(int blue, int red);
  void SetKillCount(const std::vector<Ref<Character>>& ranked);
  void SetTutorialCount(int count);

  void Frame() override;

 private:
  static void SetScoreImg(Object& digits, int score, bool isWhite);
  bool isRunning = false;
};
