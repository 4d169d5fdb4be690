#pragma once
#include "engine/ui/slider.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"

// The part of the HUD that shows the mission of a team match. The missions update it (game/match/missions).
struct MissionUI : Component {
  OptionalRef<Object> BlastingMissionTimer, BombInstall, BombRemoval, PlunderObjBtn, PlunderImg, ResultMessage;
  OptionalRef<Slider> Blue_BlastingMissionBar, Red_BlastingMissionBar;  // max = seconds to hold the key
  OptionalRef<Label> Blue_BlastingMissionMessage, Red_BlastingMissionMessage, T_sec;
  OptionalRef<Image> BombTimerBg;

  static void ShowResoultMessage(int text);  // for three seconds

 private:
  Routine ShowMessage();
  RoutineHandle message;
};
