#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "messages/records.h"

// Shows what the player has received. Open it first, then fill it:
// UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init(...)
struct Popup_RewardResultMessageUI : UIBase {
  std::vector<Ref<Object>> title, rewardText, ItemBG;
  Ref<Image> itemImage;
  Ref<Label> itemText;

  // A day's reward from the calendar. uint32_t = duration in days, int = item id.
  void Init(const std::string& itemName, uint32_t increaseday);  // keeps the picture
  void Init(const std::string& itemName, int itemID);
  void Init(const XQ_ITEM& item, uint32_t increaseday);  // from the supply box
  void Init_WebItem(const XQ_WEBITEM_DATA& item, uint32_t increaseday, bool isCount);
  void Init_DailyMission(const std::string& itemName, int itemID);
  // These rewards usually arrive by mail, like those of the calendar and the missions.
  void Init_BattlePassReward(const std::string& loadImageName, const std::string& itemName, bool byMail = true);
  void Init_Season(Asset<Picture> picture, const std::string& itemName, bool isExchanged);  // also by mail
  void Init_OpenRandomBox(const std::string& itemCode, int timeleft);

 private:
  enum Title { Reward, SupplyBox, RandomBox };
  enum Caption { Received = 1, InMailbox, Exchanged };
  enum Grade { Plain, Normal, Rare, Best };
  void Show(Title from, Caption caption);
  void ShowGrade(Grade grade);
  void SetText(Grade grade, const std::string& words);  // in the grade's colour
};
