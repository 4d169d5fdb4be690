#pragma once
#include "game/hud/score_ui.h"
#include "game/ui/ui_base.h"

// One of the first three, with his face.
struct PodiumPlace : Component {
  Ref<Image> face;
  Ref<Label> called, kills;

  void Init(const Character& player);
};

// How the match has ended and what it has earned. The players and the sides' scores are those of the match.
struct ResultUI : UIBase {
  enum Verdict { None, Win, Lose, Draw };
  Ref<ScoreRows> rows;
  std::array<Ref<Object>, 4> titleObj;     // by verdict
  std::array<Ref<Object>, 6> rankIcon;     // of the first three of each side
  std::array<Ref<PodiumPlace>, 6> podium;  // of one ranking, and of the side that has won
  Ref<Object> over, best;                  // where each fights alone: for most, and for the first
  Ref<Object> alone, together;             // what holds the podium
  Ref<Object> scores;                      // of the two sides
  Ref<Label> blueScore, redScore;
  Ref<Label> uiPoint, uiSP, uiCash, ownPlace;

  void OnOpen() override;
  void OnClick_Exit();

 private:
  void Fill();
  void ShowScores() const;
  void ShowMedals(EGameModeType mode, const Teams& ranked) const;
  void ShowPodium(EGameModeType mode, const Teams& all);
  Routine Rise(size_t first);
  Routine CountUp(Ref<Label> label, int number, std::string after);
  void ShowReward();
};
