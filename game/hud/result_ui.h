#pragma once
#include "game/hud/score_ui.h"
#include "game/ui/ui_base.h"

// How the match has ended and what it has earned. The players and the sides' scores are those of the match.
struct ResultUI : UIBase {
  std::array<Ref<Object>, 4> titleObj;
  Ref<Object> teamBG, indiBG;
  std::array<Ref<ScoreItem>, 16> scoreItems;
  std::array<Ref<Object>, 16> itemPos;
  std::array<Ref<Object>, 6> rankIcon;
  Ref<Label> uiPoint, uiSP, uiCash;

  void Init() {}
};
