#include "game/match/result_ui.h"

#include <fmt/format.h>

#include "game/bodies/faces.h"
#include "game/data/user_info.h"
#include "game/hud/in_game_ui.h"
#include "game/match/ingame.h"
#include "game/match/network_ingame.h"
#include "game/messages/rooms.h"
#include "game/network/game_net.h"
#include "game/scenes/util.h"
#include "game/ui/ui_manager.h"

COMPONENT(ResultUI, UIBase, rows, titleObj, rankIcon, podium, over, best, alone, together, scores, blueScore, redScore,
          uiPoint, uiSP, uiCash, ownPlace, OnClick_Exit)
COMPONENT(PodiumPlace, Component, face, called, kills)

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
static eTEAMFLAG Winner() {  // INDIVIDUAL: neither
  const Ingame& match = *Ingame::instance;
  const int blue = match.TeamPlayInfo.at(BLUETEAM), red = match.TeamPlayInfo.at(REDTEAM);
  if (match.TeamInfo.at(BLUETEAM).empty()) return REDTEAM;
  if (match.TeamInfo.at(REDTEAM).empty()) return BLUETEAM;
  return blue == red ? INDIVIDUAL : red < blue ? BLUETEAM : REDTEAM;
}
static ResultUI::Verdict VerdictFor(eTEAMFLAG side) {
  const eTEAMFLAG winner = Winner();
  return winner == side ? ResultUI::Win : winner == INDIVIDUAL ? ResultUI::Draw : ResultUI::Lose;
}
void ResultUI::Fill() {
  const EGameModeType mode = Util::CurrentGameMode;
  const Ref<Character>& me = Network_Ingame::MyCharacter;
  const Verdict verdict = HasTeams(mode) && me && !me->isObserver ? VerdictFor(me->GetTeamFlag()) : None;
  const Teams ranked = Ingame::instance->players.Ranked();
  const auto& singles = ranked.at(INDIVIDUAL);
  const int most = singles.empty() ? 0 : singles.front()->PlayData.KillCount;
  const bool isBest = me && most > 0 && me->PlayData.KillCount == most;
  Show(over, !isBest);
  Show(best, isBest);
  for (size_t i = 0; i < titleObj.size(); ++i) Show(titleObj[i], i == verdict);
  Show(scores, HasTeams(mode));
  if (HasTeams(mode)) ShowScores();
  rows->Fill(mode, ranked, true);
  ShowMedals(mode, ranked);
  ShowPodium(mode, ranked);
  if (me) ShowReward();
  GameRoomData& room = UserInfo::Room();
  room.guelilla_eventroom = false;
  room.event_exp = room.event_sp = 0;
}
void ResultUI::ShowScores() const {
  const auto& reached = Ingame::instance->TeamPlayInfo;
  blueScore->SetText(std::to_string(reached.at(BLUETEAM)));
  redScore->SetText(std::to_string(reached.at(REDTEAM)));
}
void ResultUI::ShowMedals(EGameModeType mode, const Teams& ranked) const {
  const size_t first = ranked.at(HasTeams(mode) ? BLUETEAM : INDIVIDUAL).size(), second = ranked.at(REDTEAM).size();
  for (size_t i = 0; i < rankIcon.size(); ++i) Show(rankIcon[i], i < 3 ? i < first : i - 3 < second);
}

void PodiumPlace::Init(const Character& player) {
  face->SetSprite(FaceOf(player.Nickname));
  called->SetText(player.Nickname);
  kills->SetText(std::to_string(player.PlayData.KillCount));
}
// Where the rows leave room for it.
void ResultUI::ShowPodium(EGameModeType mode, const Teams& all) {
  const bool inTeams = HasTeams(mode);
  const eTEAMFLAG side = inTeams ? Winner() : INDIVIDUAL;
  const auto& ranked = all.at(side);
  const size_t most = std::max({ranked.size(), all.at(BLUETEAM).size(), all.at(REDTEAM).size()});
  Show(alone, !inTeams && most <= 8);
  Show(together, inTeams && side != INDIVIDUAL && most <= 4);
  const auto me = std::find(ranked.begin(), ranked.end(), Network_Ingame::MyCharacter);
  ownPlace->SetText(me == ranked.end() ? "" : fmt::format("{} / {}", me - ranked.begin() + 1, ranked.size()));
  const size_t first = inTeams ? 3 : 0;
  for (size_t i = 0; i < 3; ++i) {
    Show(podium[first + i], i < ranked.size());
    if (i < ranked.size()) podium[first + i]->Init(*ranked[i]);
  }
  constexpr float halfAPlace = 129;
  together->SetAnchoredPosition({ranked.size() == 2 ? halfAPlace : 0, 0});  // in the middle without a third
  Run(Rise(first));
}
Routine ResultUI::Rise(size_t first) {
  constexpr float apart = .25f, lasts = .35f;  // seconds; the third comes first
  for (float t = 0; t < 2 * apart + lasts; t += float(Time::frame), co_await NextFrame())
    for (size_t i = 0; i < 3; ++i) {
      const float left = 1 - std::clamp((t - apart * float(2 - i)) / lasts, 0.f, 1.f);
      podium[first + i]->object().SetLocalScale({1, 1 - left * left, 1});
    }
  for (size_t i = 0; i < 3; ++i) podium[first + i]->object().SetLocalScale(glm::vec3(1));
}
Routine ResultUI::CountUp(Ref<Label> label, int number, std::string after) {
  constexpr float lasts = 1.2f;  // seconds
  for (float t = 0; t < lasts; t += float(Time::frame), co_await NextFrame())
    label->SetText(std::to_string(int(float(number) * t / lasts)));
  label->SetText(std::to_string(number) + after);
}

static std::string BonusText(float bonus, int extra) {
  const std::string percent = fmt::format("{:.4g}", std::round(bonus * 10) / 10);
  if (extra > 0) return fmt::format(" (Base {}% + Extra {}%)", percent, extra);
  return bonus > 0 ? fmt::format(" (+{}%)", percent) : "";
}
void ResultUI::ShowReward() {
  const Character& me = *Network_Ingame::MyCharacter;
  const StatusCharacter& owns = me.Status.Current;
  const GameRoomData& room = UserInfo::Room();
  const bool isEvent = room.guelilla_eventroom;
  const int base = owns.IsPointUp && owns.IsDoubleUp ? 130 : owns.IsPointUp ? 100 : owns.IsDoubleUp ? 30 : 0;
  Run(CountUp(uiPoint, me.PlayData.RewardPoint, BonusText(float(base) + owns.AddPoint, isEvent ? room.event_exp : 0)));
  Run(CountUp(uiSP, me.PlayData.RewardSP, BonusText(owns.IsDoubleUp ? 100 : 0, isEvent ? room.event_sp : 0)));
  Hide(uiCash->object().Parent());
}

void ResultUI::OnClick_Exit() {
  if (LoadSceneManager::instance->isChanging) return;
  Network_Ingame::DisconnectDedicate();
  if (const XQ_GAMEROOM_USERINFO* me = UserInfo::Room().Find(UserInfo::GameID)) Send(GameReadyReq{StatusOnReturn(*me)});
  LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
}
