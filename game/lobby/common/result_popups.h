#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

// Popups after a match: a new rank, supply keys.
void ResultSetting_Rank(int before, int after);
void ResultSetting_SupplyKey(int keys);
// True if the player is back in the room, or at home after a quick match, and hasn't opened anything yet.
bool IsBackFromMatch();
// While this exists, supply keys come from the mailbox instead of a match.
struct ReceivingMail {
  ReceivingMail() { isActive = true; }
  ~ReceivingMail() { isActive = false; }
  static inline bool isActive = false;
};

struct Popup_RankUPUI : UIBase {
  Ref<Image> bRankImage, aRankImage;
  Ref<Label> beforeText, afterText, rankText;
  void OnOpen(int before, int after);
};
struct Popup_SupplyKeyAcquisition : UIBase {
  Ref<Label> itemName;
  void OnOpen(int keys);
};
