#include "game/hud/score_ui.h"

#include "game/data/user_info.h"
#include "game/hud/in_game_ui.h"
#include "game/match/ingame.h"
#include "game/match/network_ingame.h"

COMPONENT(ScoreItem, Component, player, mineObj, deadObj, uiKill, uiDeath, uiAssist)
COMPONENT(ScoreRows, Component, teamBG, indiBG, more, scoreItems, itemPos)
COMPONENT(ScoreUI, Component, rows, OnClick_Close)

using enum eTEAMFLAG;

void ScoreItem::Init(Character& who, bool isResult, bool existAssist) {
  user = &who;
  Show(deadObj, !isResult && who.Status.IsDeath());
  Show(mineObj, &who == Network_Ingame::MyCharacter);
  uiKill->SetText(std::to_string(who.PlayData.KillCount));
  uiDeath->SetText(std::to_string(who.PlayData.DeadCount));
  Show(uiAssist, existAssist);
  // Nobody tells those of others.
  if (existAssist) uiAssist->SetText(who.IsMine ? std::to_string(who.Status.Profile.Assist) : "-");
  const XQ_GAMEROOM_USERINFO* member = UserInfo::Room().Find(who.Id);
  player->Init({.rank = member ? member->rank : 0,
                .country = who.CountryCode,
                .nickname = who.Nickname,
                .colour = member ? member->color_nickname : ""});
}

std::vector<Ref<Character>> ScoreRows::Ranked(eTEAMFLAG side) {
  const auto& sides = Ingame::instance->TeamInfo;
  const auto found = sides.find(side);
  if (found == sides.end()) return {};
  std::vector<Ref<Character>> players = found->second;
  std::erase_if(players, [](const Ref<Character>& one) { return !one; });
  std::stable_sort(players.begin(), players.end(),
                   [](auto& a, auto& b) { return a->PlayData.KillCount > b->PlayData.KillCount; });
  return players;
}
void ScoreRows::Fill(EGameModeType mode, bool isResult) {
  const bool inTeams = HasTeams(mode);
  Show(teamBG, inTeams);
  Show(indiBG, !inTeams);
  for (const Ref<ScoreItem>& row : scoreItems) Hide(row);
  const auto fill = [&](eTEAMFLAG side, size_t first, size_t most) {
    const auto players = Ranked(side);
    for (size_t i = 0; i < std::min(players.size(), most); ++i) {
      scoreItems[first + i]->Init(*players[i], isResult, inTeams);
      Show(scoreItems[first + i]);
    }
  };
  Show(more, Ranked(INDIVIDUAL).size() > 8);
  if (!inTeams) return fill(INDIVIDUAL, 0, 16);
  fill(BLUETEAM, 0, 8);
  fill(REDTEAM, 8, 8);
}

void ScoreUI::Init(EGameModeType newMode) {
  mode = newMode;
  RefreshScoreData();
}
void ScoreUI::RefreshScoreData() {
  for (eTEAMFLAG side : {BLUETEAM, REDTEAM, INDIVIDUAL}) {
    const auto players = ScoreRows::Ranked(side);
    for (size_t i = 0; i < players.size(); ++i) players[i]->PlayData.Rank = int(i) + 1;
    if (side == INDIVIDUAL) InGameUI::instance->miniScoreUI->SetKillCount(players);
  }
  rows->Fill(mode, false);
}
void ScoreUI::UpdateDeadUser(Character& player, bool isDead) {
  for (const Ref<ScoreItem>& row : rows->scoreItems)
    if (row->user == &player) Show(row->deadObj, isDead);
}
