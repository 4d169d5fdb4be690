/*
 * Shows the goal, the clock and the score in one of two panels, for single players or for teams.
 * InitMiniScore() chooses the panel by the mode, and StartTimeUI() sets the countdown going.
 * Frame() works only while a panel is active and rewrites the clock when the whole second changes.
 * The scores arrive from outside and are drawn by SetScoreImg() as pictures of digits.
 */
#include "game/match/hud/mini_score_ui.h"

#include <fmt/format.h>

#include "game/common/data/language.h"
#include "game/common/data/mode_texts.h"
#include "game/common/data/text_formats.h"
#include "game/common/scenes/util.h"
#include "game/match/effects/effect.h"
#include "game/match/hud/texts.h"

COMPONENT(MiniSingleScoreUI, Component, uiCondition, uiTime, uiKillCnt, uiTopCnt)
COMPONENT(MiniTeamScoreUI, Component, uiCondition, uiTime, blueWinCount, redWinCount, blueIsMine, redIsMine)
COMPONENT(MiniScoreUI, Component, SingleUI, TeamUI)

// Empty for modes that show no score.
static std::string GoalText(EGameModeType mode, int goal) {
  using enum EGameModeType;
  switch (mode) {
    case MODETYPE_TRAINING:
    case MODETYPE_TUTORIAL:
      return ConditionText(goal, MODETYPE_TRAINING);
    case MODETYPE_SINGLE:
    case MODETYPE_TEAM:
    case MODETYPE_CLAN:
    case MODETYPE_SNIPER:
    case MODETYPE_TEAMSLAYER:
    case MODETYPE_EVENT:
      return FormatText(GetText(Texts::firstTo), {std::to_string(goal)});
    default:
      return "";
  }
}

void MiniScoreUI::InitMiniScore(EGameModeType mode, int goal, float seconds) {
  GameTime = seconds;
  // The remaining time is never below zero, so this value differs from it and the next Frame() is
  // sure to write the clock.
  RemainTime = -10;
  const std::string condition = GoalText(mode, goal);
  const bool inTeams = HasTeams(mode);
  Show(TeamUI, !condition.empty() && inTeams);
  Show(SingleUI, !condition.empty() && !inTeams);
  if (condition.empty()) return;
  (inTeams ? TeamUI->uiCondition : SingleUI->uiCondition)->SetText(condition);
  (inTeams ? TeamUI->uiTime : SingleUI->uiTime)->SetText("00:00");
  if (inTeams) {
    const Ref<Character>& me = Character::MyPlayer;
    // Without a player, or for an observer, neither side is marked.
    const auto isMine = [&](eTEAMFLAG side) { return me && !me->isObserver && me->GetTeamFlag() == side; };
    Show(TeamUI->blueIsMine, isMine(eTEAMFLAG::BLUETEAM));
    Show(TeamUI->redIsMine, isMine(eTEAMFLAG::REDTEAM));
    return ScoreUp(0, 0);
  }
  SetScoreImg(*SingleUI->uiKillCnt, 0, true);
  SetScoreImg(*SingleUI->uiTopCnt, 0, false);
}
void MiniScoreUI::StartTimeUI(float seconds) {
  GameTime = seconds;
  timeValue = 0;
  isRunning = true;
}
void MiniScoreUI::Frame() {
  const bool inTeams = TeamUI->object().IsActive();
  if (!inTeams && !SingleUI->object().IsActive()) return;
  if (isRunning) timeValue += float(Time::frame);
  // Fractions are cut off: 65.9 seconds left become 65 and are shown as 1:05. Once the time is
  // over, the clock stays at 0:00.
  const float remaining = std::max(0.f, std::trunc(GameTime - timeValue));
  if (remaining == RemainTime) return;
  RemainTime = remaining;
  // Frames within the same second have returned above, so the sound plays once per second and not
  // once per frame.
  const bool endsSoon = isRunning && remaining >= 1 && remaining <= 5 && !Util::IsTraining();  // training goes on
  if (endsSoon) Effect::Create("Sound2D", "countdown");
  (inTeams ? TeamUI->uiTime : SingleUI->uiTime)
      ->SetText(fmt::format("{}:{:02}", int(remaining) / 60, int(remaining) % 60));
}

void MiniScoreUI::ScoreUp(int blue, int red) {
  SetScoreImg(*TeamUI->blueWinCount, blue, true);
  SetScoreImg(*TeamUI->redWinCount, red, true);
}
// The first entry supplies the top count, so the list must be sorted by kills, best first. An
// empty list leaves both numbers as they are; if the player is not in it, their own count is 0.
void MiniScoreUI::SetKillCount(const std::vector<Ref<Character>>& ranked) {
  if (ranked.empty()) return;
  const auto mine = std::find_if(ranked.begin(), ranked.end(), [](auto& one) { return one->IsMine; });
  SetScoreImg(*SingleUI->uiKillCnt, mine == ranked.end() ? 0 : (*mine)->PlayData.KillCount, true);
  SetScoreImg(*SingleUI->uiTopCnt, ranked.front()->PlayData.KillCount, false);
}
void MiniScoreUI::SetTutorialCount(int count) { SetScoreImg(*SingleUI->uiKillCnt, count, true); }

// Hides leading zeros.
void MiniScoreUI::SetScoreImg(Object& digits, int score, bool isWhite) {
  score = std::clamp(score, 0, 999);
  // Runs from the ones at child 2 to the hundreds at child 0. For 47, child 2 gets 7, child 1 gets
  // 4, and child 0 is hidden because nothing is left of the score. A score of 0 still shows its
  // last digit.
  for (size_t i = 3; i-- > 0; score /= 10) {
    const Ref<Object> digit = digits.Child(i);
    Show(digit, score > 0 || i == 2);
    digit->Get<Image>()->SetSprite(
        AssetCache::Load<Picture>(fmt::format("UI/InGame/Image/{}_{}", isWhite ? "white" : "gray", score % 10)));
  }
}
