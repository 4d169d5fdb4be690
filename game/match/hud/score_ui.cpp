#include "game/match/hud/score_ui.h"

#include "game/common/data/user_info.h"

COMPONENT(ScoreItem, Component, player, mineObj, deadObj, uiKill, uiDeath, uiAssist)
COMPONENT(ScoreRows, Component, teamBG, indiBG, more, scoreItems)
COMPONENT(ScoreUI, Component, rows, OnClick_Close)

using enum eTEAMFLAG;

void ScoreItem::Init(Character& who, bool isResult, bool existAssist) {
  user = &who;
  Show(deadObj, !isResult && who.Status.IsDeath());
  Show(mineObj, &who == Character::MyPlayer);
  uiKill->SetText(std::to_string(who.PlayData.KillCount));
  uiDeath->SetText(std::to_string(who.PlayData.DeadCount));
  Show(uiAssist, existAssist);
  // The assists of other players aren't known.
  if (existAssist) uiAssist->SetText(who.IsMine ? std::to_string(who.Status.Profile.Assist) : "-");
  const XQ_GAMEROOM_USERINFO* member = UserInfo::Room().Find(who.Id);
  player->Init({.rank = member ? member->rank : 0,
                .country = who.CountryCode,
                .nickname = who.Nickname,
                .colour = member ? member->color_nickname : ""});
}

void ScoreRows::Fill(EGameModeType mode, const Teams& ranked, bool isResult) {
  const bool inTeams = HasTeams(mode);
  Show(teamBG, inTeams);
  Show(indiBG, !inTeams);
  for (const Ref<ScoreItem>& row : scoreItems) Hide(row);
  const auto fill = [&](eTEAMFLAG side, size_t first, size_t maxRows) {
    const auto& players = ranked.at(side);
    for (size_t i = 0; i < std::min(players.size(), maxRows); ++i) {
      scoreItems[first + i]->Init(*players[i], isResult, inTeams);
      Show(scoreItems[first + i]);
    }
  };
  Show(more, ranked.at(INDIVIDUAL).size() > 8);
  if (!inTeams) return fill(INDIVIDUAL, 0, 16);
  fill(BLUETEAM, 0, 8);
  fill(REDTEAM, 8, 8);
}

void ScoreUI::UpdateDeadUser(Character& player, bool isDead) {
  for (const Ref<ScoreItem>& row : rows->scoreItems)
    if (row->user == &player) Show(row->deadObj, isDead);
}
