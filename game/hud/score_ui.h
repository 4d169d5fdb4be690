#pragma once
#include "engine/ui/widgets.h"
#include "game/data/enums.h"
#include "game/world/character.h"

// One player's row, on the board and in the result.
struct ScoreItem : Component {
  Ref<Image> countryImg, rankImg;
  Ref<Object> mineObj, deadObj;
  Ref<Label> uiName, uiKill, uiDeath, uiAssist;
};

// Who has killed how many. The players are those of Ingame::TeamInfo.
struct ScoreUI : Component {
  Ref<Object> teamBG, indiBG;
  std::array<Ref<ScoreItem>, 16> scoreItems;
  std::array<Ref<Object>, 16> itemPos;

  void Init(EGameModeType) {}
  void RefreshScoreData() {}
  void UpdateDeadUser(Character&, bool /*isDead*/) {}
};
