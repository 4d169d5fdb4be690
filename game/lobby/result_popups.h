#pragma once
#include "engine/ui/widgets.h"
#include "game/ui/ui_base.h"

// What a match has brought, shown when the player is back: a new rank, supply keys. One after the other.
void ResultSetting_Rank(int before, int after);
void ResultSetting_SupplyKey(int keys);

// A badge comes from the player's eyes and strikes, in time with its sound; a ring of light runs away from it.
Routine FlyIn(Ref<Image> badge, Ref<Image> flash, Ref<Image> rays);

struct Popup_RankUPUI : UIBase {
  Ref<Image> bRankImage, aRankImage, rays, flash;
  Ref<Label> beforeText, afterText, rankText;
  void OnOpen(int before, int after);
  void OnClick_OK();

 private:
  Running flying;
};
struct Popup_SupplyKeyAcquisition : UIBase {
  Ref<Label> itemName;
  void OnOpen(int keys);
  void OnClick_OK();
};
