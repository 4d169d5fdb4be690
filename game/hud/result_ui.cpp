#include "game/hud/result_ui.h"

#include <fmt/format.h>

#include "game/data/user_info.h"
#include "game/data/util.h"
#include "game/hud/in_game_ui.h"
#include "game/match/ingame.h"
#include "game/match/network_ingame.h"
#include "game/messages/rooms.h"
#include "game/network/game_net.h"
#include "game/ui/ui_manager.h"

COMPONENT(ResultUI, UIBase, rows, titleObj, rankIcon, uiPoint, uiSP, uiCash, OnClick_Exit)

using enum eTEAMFLAG;

void ResultUI::OnOpen() {
  Util::HideMouse(false);
  if (LoadSceneManager::instance->currentScene == eSceneType::Lobby) return UIManager::CloseUI(eUItype::ResultUI);
  InGameUI& hud = *InGameUI::instance;
  hud.SetAssaultScope(false, "");
  Hide(hud.scoreUI);
  Hide(hud.optionUI->exitPopup);
  Fill();
}

// A side that nobody plays on any more has lost.
static ResultUI::Verdict VerdictFor(eTEAMFLAG side) {
  const Ingame& match = *Ingame::instance;
  const int blue = match.TeamPlayInfo.at(BLUETEAM), red = match.TeamPlayInfo.at(REDTEAM);
  eTEAMFLAG winner = blue == red ? INDIVIDUAL : red < blue ? BLUETEAM : REDTEAM;
  if (match.TeamInfo.at(BLUETEAM).empty()) winner = REDTEAM;
  else if (match.TeamInfo.at(REDTEAM).empty()) winner = BLUETEAM;
  return winner == side ? ResultUI::Win : winner == INDIVIDUAL ? ResultUI::Draw : ResultUI::Lose;
}
void ResultUI::Fill() {
  const EGameModeType mode = Ingame::instance->CurrentGameMode;
  const Ref<Character>& me = Network_Ingame::MyCharacter;
  const Verdict verdict = HasTeams(mode) && me && !me->isObserver ? VerdictFor(me->GetTeamFlag()) : None;
  for (size_t i = 0; i < titleObj.size(); ++i) Show(titleObj[i], i == verdict);
  rows->Fill(mode, true);
  ShowMedals(mode);
  if (me) ShowReward();
  GameRoomData& room = UserInfo::Room();
  room.guelilla_eventroom = false;
  room.event_exp = room.event_sp = 0;
}
void ResultUI::ShowMedals(EGameModeType mode) const {
  const size_t first = ScoreRows::Ranked(HasTeams(mode) ? BLUETEAM : INDIVIDUAL).size();
  const size_t second = ScoreRows::Ranked(REDTEAM).size();
  for (size_t i = 0; i < rankIcon.size(); ++i) Show(rankIcon[i], i < 3 ? i < first : i - 3 < second);
}

static std::string BonusText(float bonus, int extra) {
  const std::string percent = fmt::format("{:.4g}", std::round(bonus * 10) / 10);
  if (extra > 0) return fmt::format("(Base {}% + Extra {}%)", percent, extra);
  return bonus > 0 ? fmt::format("(+{}%)", percent) : "";
}
void ResultUI::ShowReward() const {
  const Character& me = *Network_Ingame::MyCharacter;
  const StatusCharacter& owns = me.Status.Current;
  const GameRoomData& room = UserInfo::Room();
  const bool isEvent = room.guelilla_eventroom;
  const int base = owns.IsPointUp && owns.IsDoubleUp ? 130 : owns.IsPointUp ? 100 : owns.IsDoubleUp ? 30 : 0;
  uiPoint->SetText(std::to_string(me.PlayData.RewardPoint) +
                   BonusText(float(base) + owns.AddPoint, isEvent ? room.event_exp : 0));
  uiSP->SetText(std::to_string(me.PlayData.RewardSP) +
                BonusText(owns.IsDoubleUp ? 100 : 0, isEvent ? room.event_sp : 0));
  Hide(uiCash->object().Parent());
}

void ResultUI::OnClick_Exit() {
  if (LoadSceneManager::instance->isChanging) return;
  Network_Ingame::DisconnectDedicate();
  if (const XQ_GAMEROOM_USERINFO* me = UserInfo::Room().Find(UserInfo::GameID)) Send(GameReadyReq{StatusOnReturn(*me)});
  LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
}
