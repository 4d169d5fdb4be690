#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/player_card.h"
#include "game/match/bodies/character.h"
#include "messages/modes.h"

// One player's row, on the board and in the result.
struct ScoreItem : Component {
  Ref<PlayerCard> player;
  Ref<Object> mineObj, deadObj;
  Ref<Label> uiKill, uiDeath, uiAssist;
  Ref<Character> user;

  void Init(Character& who, bool isResult, bool existAssist);
};

// Sixteen rows: eight for each side, or one ranking.
struct ScoreRows : Component {
  Ref<Object> teamBG, indiBG, more;  // more: the heads over the ninth and all after him
  std::array<Ref<ScoreItem>, 16> scoreItems;

  void Fill(EGameModeType mode, const Teams& ranked, bool isResult);
};

// Who has killed how many.
struct ScoreUI : Component {
  Ref<ScoreRows> rows;

  void Init(EGameModeType mode, const Teams& ranked) { rows->Fill(mode, ranked, false); }
  void UpdateDeadUser(Character& player, bool isDead);
  void OnClick_Close() { Hide(this); }
};
