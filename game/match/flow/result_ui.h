#pragma once
#include "game/common/ui/ui_base.h"
#include "game/match/flow/winners.h"
#include "game/match/hud/score_ui.h"

// The name of one of the first three players.
struct PodiumPlace : Component {
  Ref<Image> edge;
  Ref<Label> place, called, kills;

  void Init(const Character& player, size_t rank);
  void CopyColoursOf(const PodiumPlace& other);
};

// The result of the match and the player's reward. Players and scores come from Ingame.
struct ResultUI : UIBase {
  enum Verdict { None, Win, Lose, Draw };
  Ref<ScoreRows> rows;
  std::array<Ref<Object>, 4> titleObj;  // by Verdict
  std::array<Ref<Object>, 6> rankIcon;  // medals of the first three in each team
  std::array<Ref<PodiumPlace>, 3> podium;
  Ref<Object> over, best;             // free-for-all: `best` for the winner, `over` for the others
  Ref<Object> figures, names, glory;  // of the winners
  Ref<Object> board, dark, alone;     // all players; alone: the player's own place in a ranking
  Ref<Object> scores;                 // of the two teams
  Ref<Label> blueScore, redScore;
  Ref<Label> uiPoint, uiSP, uiCash, ownPlace;

  void OnOpen() override;
  void Frame() override;
  void OnClick_Exit();
  void ShowOther();  // switches between the winners and all players

 private:
  void Fill();
  void ShowScores() const;
  void ShowMedals(EGameModeType mode, const Teams& ranked) const;
  void ShowWinners(EGameModeType mode, const Teams& all);
  void ShowEverybody(bool all);  // false = only the winners
  Routine SwitchLater();         // switches to all players after a while
  Routine MovePodium(glm::vec2 to, float spacing);
  Routine CountUp(Ref<Label> label, int number, std::string after);
  void ShowReward();

  Ref<Winners> winners;
  glm::vec3 podiumOffset{0, 0, 1};  // of the winners: x, y, and spacing
  size_t longestList = 0;           // number of rows
  RoutineHandle switching, movingPodium;
};
