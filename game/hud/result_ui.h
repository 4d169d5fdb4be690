#pragma once
#include "game/hud/score_ui.h"
#include "game/ui/ui_base.h"

// How the match has ended and what it has earned. The players and the sides' scores are those of the match.
struct ResultUI : UIBase {
  enum Verdict { None, Win, Lose, Draw };
  Ref<ScoreRows> rows;
  std::array<Ref<Object>, 4> titleObj;  // by verdict
  std::array<Ref<Object>, 6> rankIcon;  // of the first three of each side
  Ref<Label> uiPoint, uiSP, uiCash;

  void OnOpen() override;
  void OnClick_Exit();

 private:
  void Fill();
  void ShowMedals(EGameModeType mode) const;
  void ShowReward() const;
};
