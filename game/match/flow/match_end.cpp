#include "game/match/flow/match_end.h"

#include "game/common/data/limited_sum.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/result_ui.h"
#include "game/match/flow/results.h"
#include "game/match/hud/in_game_ui.h"
#include "messages/match_rounds.h"

struct NoticeUI;
struct ResponUI;

void MatchEnd::Stop() {
  if (std::exchange(hasEnded, true)) return;
  isPaid = areResultsSent = !match.entry.TakesPart();  // the servers pay only those who take part
  match.Run(Finish());
}
Routine MatchEnd::Finish() {
  const auto isLoaded = [] { return UIManager::IsOpen<InGameUI>(); };
  if (!isLoaded()) co_await Until(isLoaded);
  InGameUI::instance->miniScoreUI->StopTimeUI();
  UIManager::CloseUI<NoticeUI>();  // may be waiting for the other players
  UIManager::CloseUI<ResponUI>();  // or for the respawn
  Send(PlatformGerilaEventInfoReq{});
  co_await Seconds(10);  // there may be no reply
  OpenResult();
}
// After a gap in the connection, the end may arrive together with the news that others have left since. But if their
// leaving has ended the match, they aren't part of the result.
bool MatchEnd::IsResultFixed() const {
  if (!hasEnded || isResultOpen) return isResultOpen;
  if (!HasRounds(Util::CurrentGameMode) && InGameUI::instance && InGameUI::instance->miniScoreUI->RemainTime == 0)
    return true;  // time was up
  for (auto& [side, players] : match.TeamInfo)
    for (const Ref<Character>& player : players) {
      const int score = match.isIndividualMode ? player->PlayData.KillCount : match.TeamPlayInfo[side];
      if (score >= match.CountForVictory) return true;
    }
  return false;
}
void MatchEnd::OpenResult() {
  if (InGameUI::instance && !std::exchange(isResultOpen, true)) match.Run(ShowResult());
}

Routine MatchEnd::ShowResult() {
  PayReward();
  StopAllPlayers();
  co_await Seconds(1);
  if (!InGameUI::instance) co_return;  // the player has left; LeaveRoomAndMatch() has sent the results
  SendMatchResults();
  InGameUI::instance->ClosePanels();  // a phone's keyboard would cover the result
  InGameUI::instance->optionUI->SetBlockRotate(true);
  UserInfo::Room().success_played_game = true;
  if (!UIManager::OpenUI<ResultUI>()) LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
}

void MatchEnd::SendMatchResults() {
  PayReward();
  const Ref<Character> me = Character::MyPlayer;
  if (me && !me->isObserver && InGameUI::instance && !std::exchange(areResultsSent, true)) SendResults(match, *me);
}
void MatchEnd::PayReward() {
  if (!Character::MyPlayer || Character::MyPlayer->isObserver || !InGameUI::instance || std::exchange(isPaid, true))
    return;
  Character& me = *Character::MyPlayer;
  const Reward reward = RewardFor(RewardFactorsOf(me));
  me.PlayData.RewardPoint = reward.point;
  me.PlayData.RewardSP = reward.SP;
  LobbyUserData& user = UserInfo::MutableUser();
  user.salary = LimitedSum(user.salary, reward.SP);
  user.earnedSp += reward.SP;
  user.earnedPoints += reward.point;
}
RewardFactors MatchEnd::RewardFactorsOf(const Character& me) const {
  const GamePlayData& my = me.PlayData;
  const StatusCharacter& status = me.Status.Current;
  const GameRoomData& room = UserInfo::Room();
  RewardFactors factors{.mode = Util::CurrentGameMode,
                        .kills = my.KillCount,
                        .deaths = my.DeadCount,
                        .suicides = my.Suicide,
                        .roundWins = my.RoundWin,
                        .missions = my.MissionCount,
                        .rank = my.Rank,
                        .round = match.CurrentRound,
                        .timeLeft = InGameUI::instance->miniScoreUI->RemainTime,
                        .noDeathPenalty = status.IsDeathPenaltyPrevention,
                        .pointUp = status.IsPointUp,
                        .doubleUp = status.IsDoubleUp,
                        .addPoint = status.AddPoint,
                        .eventPoint = room.guelilla_eventroom ? room.event_exp : 0,
                        .eventSP = room.guelilla_eventroom ? room.event_sp : 0};
  for (auto& [side, players] : match.TeamInfo) factors.players += int(players.size());
  return factors;
}
