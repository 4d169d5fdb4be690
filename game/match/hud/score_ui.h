#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/player_card.h"
#include "game/match/characters/character.h"
#include "messages/modes.h"

// The row of one player, on the scoreboard and in the result.
struct ScoreItem : Component {
  Ref<PlayerCard> player;
  Ref<Object> mineObj, deadObj;
  Ref<Label> uiKill, uiDeath, uiAssist;
  Ref<Character> user;

  void Init(Character& who, bool isResult, bool existAssist);
};

// Sixteen rows: eight for each team, or one ranking.
struct ScoreRows : Component {
  Ref<Object> teamBG, indiBG, more;  // more: titles above the ninth row and those after it
  std::array<Ref<ScoreItem>, 16> scoreItems;

  void Fill(EGameModeType mode, const Teams& ranked, bool isResult);
};

// The scoreboard.
struct ScoreUI : Component {
  Ref<ScoreRows> rows;

  void Init(EGameModeType mode, const Teams& ranked) { rows->Fill(mode, ranked, false); }
  void UpdateDeadUser(Character& player, bool isDead);
  void OnClick_Close() { Hide(this); }
};
