#pragma once
#include "game/ground/ui/ui_base.h"
#include "game/match/flow/winners.h"
#include "game/match/hud/score_ui.h"

// The name of one of the first three.
struct PodiumPlace : Component {
  Ref<Image> edge;
  Ref<Label> place, called, kills;

  void Init(const Character& player, size_t rank);
  void TakeMetalOf(const PodiumPlace& other);
};

// How the match has ended and what it has earned. The players and the sides' scores are those of the match.
struct ResultUI : UIBase {
  enum Verdict { None, Win, Lose, Draw };
  Ref<ScoreRows> rows;
  std::array<Ref<Object>, 4> titleObj;  // by verdict
  std::array<Ref<Object>, 6> rankIcon;  // of the first three of each side
  std::array<Ref<PodiumPlace>, 3> podium;
  Ref<Object> over, best;             // where each fights alone: for most, and for the first
  Ref<Object> figures, names, glory;  // of the winners
  Ref<Object> board, dark, alone;     // everybody; alone: one's own place in one ranking
  Ref<Object> scores;                 // of the two sides
  Ref<Label> blueScore, redScore;
  Ref<Label> uiPoint, uiSP, uiCash, ownPlace;

  void OnOpen() override;
  void Frame() override;
  void OnClick_Exit();
  void ShowOther();  // the winners, or everybody

 private:
  void Fill();
  void ShowScores() const;
  void ShowMedals(EGameModeType mode, const Teams& ranked) const;
  void ShowWinners(EGameModeType mode, const Teams& all);
  void ShowEverybody(bool all);  // or only the winners
  Routine Turn();                // from these to all, by itself
  Routine Walk(glm::vec2 to, float apart);
  Routine CountUp(Ref<Label> label, int number, std::string after);
  void ShowReward();

  Ref<Winners> winners;
  glm::vec3 stand{0, 0, 1};  // of the winners: where, and how far apart
  size_t most = 0;           // rows of the longest list
  Running turning, walking;
};
