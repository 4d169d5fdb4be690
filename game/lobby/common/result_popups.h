#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"

// What a match has brought, shown when the player is back: a new rank, supply keys. One after the other.
void ResultSetting_Rank(int before, int after);
void ResultSetting_SupplyKey(int keys);
// To the room or, after a quick match, to the home; and he has done nothing there yet.
bool IsBackFromMatch();

struct Popup_RankUPUI : UIBase {
  Ref<Image> bRankImage, aRankImage;
  Ref<Label> beforeText, afterText, rankText;
  void OnOpen(int before, int after);
  void OnClick_OK();
};
struct Popup_SupplyKeyAcquisition : UIBase {
  Ref<Label> itemName;
  void OnOpen(int keys);
  void OnClick_OK();
};
