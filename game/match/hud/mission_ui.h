#pragma once
#include "engine/ui/slider.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"

// What the goals of team matches show; the missions fill it (game/match/flow).
struct MissionUI : Component {
  Maybe<Object> BlastingMissionTimer, BombInstall, BombRemoval, PlunderObjBtn, PlunderImg, ResultMessage;
  Maybe<Slider> Blue_BlastingMissionBar, Red_BlastingMissionBar;  // their most is the time to hold the key, in seconds
  Maybe<Label> Blue_BlastingMissionMessage, Red_BlastingMissionMessage, T_sec;
  Maybe<Image> BombTimerBg;

  static void ShowResoultMessage(int text);  // for three seconds

 private:
  Routine ShowMessage();
  Running message;
};
