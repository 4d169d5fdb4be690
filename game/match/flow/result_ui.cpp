#include "game/match/flow/result_ui.h"

#include <fmt/format.h>

#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "messages/rooms.h"

COMPONENT(ResultUI, UIBase, rows, titleObj, rankIcon, podium, over, best, figures, names, glory, board, dark, alone,
          scores, blueScore, redScore, uiPoint, uiSP, uiCash, ownPlace, OnClick_Exit, ShowOther)
COMPONENT(PodiumPlace, Component, edge, place, called, kills)

using enum eTEAMFLAG;

void ResultUI::OnOpen() {
  Util::HideMouse(false);
  if (LoadSceneManager::instance->currentScene == eSceneType::Lobby) return UIManager::CloseUI<ResultUI>();
  InGameUI& hud = *InGameUI::instance;
  hud.scopes->SetAssaultScope(false, "");
  Hide(hud.scoreUI);
  Hide(hud.optionUI->exitPopup);
  constexpr glm::vec2 belowTitle{0, -166};  // above the table
  hud.noticeTr->SetParent(&object());       // announcements stay visible
  hud.noticeTr->SetAnchoredPosition(belowTitle);
  if (const auto notice = UIManager::GetOpen<Popup_NoticeText>()) notice->background->SetSize(Popup_NoticeText::line);
  Fill();
}

// A team without players has lost.
static eTEAMFLAG Winner() {  // INDIVIDUAL = draw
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
  const Ref<Character>& me = Character::MyPlayer;
  const Verdict verdict = HasTeams(mode) && me && !me->isObserver ? VerdictFor(me->GetTeamFlag()) : None;
  const Teams ranked = Ingame::instance->players.Ranked();
  const auto& singles = ranked.at(INDIVIDUAL);
  const int bestKills = singles.empty() ? 0 : singles.front()->PlayData.KillCount;
  const bool isBest = me && bestKills > 0 && me->PlayData.KillCount == bestKills;
  Show(over, !isBest);
  Show(best, isBest);
  for (size_t i = 0; i < titleObj.size(); ++i) Show(titleObj[i], i == verdict);
  Show(scores, HasTeams(mode));
  if (HasTeams(mode)) ShowScores();
  rows->Fill(mode, ranked, true);
  ShowMedals(mode, ranked);
  Show(glory, verdict == Win || (verdict == None && isBest));
  ShowWinners(mode, ranked);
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

void PodiumPlace::Init(const Character& player, size_t rank) {
  place->SetText(std::to_string(rank));
  called->SetText(player.Nickname);
  kills->SetText(std::to_string(player.PlayData.KillCount));
}
void PodiumPlace::CopyColoursOf(const PodiumPlace& other) {
  edge->SetColour(other.edge->colour);
  for (const Ref<Label>& number : {place, kills}) number->SetColour(other.place->colour);
}
void ResultUI::ShowWinners(EGameModeType mode, const Teams& all) {
  const bool inTeams = HasTeams(mode);
  const eTEAMFLAG side = inTeams ? Winner() : INDIVIDUAL;
  std::vector<Ref<Character>> first = all.at(side);
  const bool isDrawn = inTeams && side == INDIVIDUAL;
  if (isDrawn)  // the best player of each team
    for (const eTEAMFLAG each : {BLUETEAM, REDTEAM})
      if (!all.at(each).empty()) first.push_back(all.at(each).front());
  longestList = std::max({all.at(INDIVIDUAL).size(), all.at(BLUETEAM).size(), all.at(REDTEAM).size()});
  const auto& ranked = all.at(INDIVIDUAL);
  const auto me = std::find(ranked.begin(), ranked.end(), Character::MyPlayer);
  ownPlace->SetText(me == ranked.end() ? "" : fmt::format("{} / {}", me - ranked.begin() + 1, ranked.size()));
  Show(alone, me != ranked.end() && longestList <= 8);
  winners = Winners::Make(first, isDrawn);
  if (winners) Show(winners->glory, glory->IsActive());
  const size_t shown = std::min(first.size(), podium.size());
  for (size_t i = 0; i < podium.size(); ++i) {
    Show(podium[i], i < shown);
    if (i >= shown) continue;
    podium[i]->Init(*first[i], isDrawn ? 1 : i + 1);
    if (isDrawn) podium[i]->CopyColoursOf(*podium[0]);
    podium[i]->object().SetAnchoredPosition({Winners::SideOf(i, shown), podium[i]->object().GetRect()->at.y});
  }
  switching = Run(SwitchLater());
}
Routine ResultUI::SwitchLater() {
  co_await Seconds(winners ? 5 : 0);
  ShowEverybody(true);
}
void ResultUI::ShowOther() {
  switching.Stop();
  ShowEverybody(!board->IsActive());
}
// The winners stay visible if there is room beside a single list or below two short ones.
void ResultUI::ShowEverybody(bool all) {
  const bool inTeams = HasTeams(Util::CurrentGameMode);
  Show(board, all);
  Show(dark, all);
  Show(names, !all && winners);
  Show(figures, winners && (!all || longestList <= (inTeams ? 4 : 8)));
  if (!winners) return;
  movingPodium.Stop();
  movingPodium = Run(!all ? MovePodium({0, 0}, 1) : inTeams ? MovePodium({0, -330}, 1) : MovePodium({404, 28}, .62f));
}
Routine ResultUI::MovePodium(glm::vec2 to, float spacing) {
  constexpr float duration = .45f;  // seconds
  const glm::vec3 from = podiumOffset;
  for (float t = 0; t < duration; co_await NextFrame()) {
    t = std::min(duration, t + float(Time::frame));
    podiumOffset = glm::mix(from, glm::vec3(to, spacing), glm::smoothstep(0.f, duration, t));
  }
}
void ResultUI::Frame() {  // each frame, since the window may have been resized
  if (winners) winners->Stand({podiumOffset.x, podiumOffset.y}, podiumOffset.z);
}
Routine ResultUI::CountUp(Ref<Label> label, int number, std::string after) {
  constexpr float duration = 1.2f;  // seconds
  for (float t = 0; t < duration; t += float(Time::frame), co_await NextFrame())
    label->SetText(std::to_string(int(float(number) * t / duration)));
  label->SetText(std::to_string(number) + after);
}

static std::string BonusText(float bonus, int extra) {
  const std::string percent = fmt::format("{:.4g}", std::round(bonus * 10) / 10);
  if (extra > 0) return fmt::format(" (Base {}% + Extra {}%)", percent, extra);
  return bonus > 0 ? fmt::format(" (+{}%)", percent) : "";
}
void ResultUI::ShowReward() {
  const Character& me = *Character::MyPlayer;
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
