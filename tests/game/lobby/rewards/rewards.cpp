#include <gtest/gtest.h>

#include "engine/render/pictures/picture.h"
#include "game/common/data/language.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/rewards/reward_popup.h"
#include "online_game.h"

using Popup = Popup_RewardResultMessageUI;

TEST(Rewards, ShowNameDurationAndGrade) {
  OnlineGame game;
  game.EnterLobby("veteran");
  const auto fromBox = [](const char* code, uint32_t days) {
    return [=](Popup& popup) {
      XQ_ITEM item;
      item.itemcode = code;
      popup.Init(item, days);
    };
  };
  const auto webItem = [](uint32_t code, uint32_t days, bool isCount) {
    return [=](Popup& popup) { popup.Init_WebItem({code, 0, 1}, days, isCount); };
  };
  const struct {
    std::function<void(Popup&)> fill;
    const char *words, *picture;
    size_t title, caption, grade;
  } cases[] = {
      {[](Popup& p) { p.Init("500 SP", 600001); }, "<color=#ffffff>500 SP", "Item/5000 SP", 0, 2, 0},
      {[](Popup& p) { p.Init("Sandfly", 7u); }, "<color=#ffffff>Sandfly 7 days", "Item/5000 SP", 0, 2, 0},
      {[](Popup& p) { p.Init("Sandfly", 1u); }, "<color=#ffffff>Sandfly 1 day", "Item/5000 SP", 0, 2, 0},
      {[](Popup& p) { p.Init("Crate", 15000u); }, "<color=#ffffff>Crate x1", "Item/5000 SP", 0, 2, 0},
      {fromBox("A5815", 15000), "<color=#fff700>Frost Heron (Permanent)", "Weapon/Frost Heron", 1, 1, 3},
      {fromBox("B2007", 7), "<color=#00fffc>Diver Helmet 7 days", "Equipment/Diver Helmet", 1, 1, 2},
      {fromBox("A0182", 3), "<color=#ffffff>Drencher 3 days", "Weapon/Drencher", 1, 1, 2},  // keeps the previous frame
      {fromBox("A0182", 1), "<color=#ffffff>Drencher 1 day", "Weapon/Drencher", 1, 1, 1},
      {webItem(4624, 0, true), "<color=#ffffff>Pearl Box", "Item/Pearl Box", 1, 1, 2},
      {webItem(1034, 1, false), "<color=#ffffff>Double Up(1) ", "Item/Double Up", 1, 1, 1},
      {webItem(7, 1, true), "<color=#ffffff>", nullptr, 1, 1, 0},
      {[](Popup& p) { p.Init_DailyMission("Supply Key x4", 4204); }, "<color=#ffffff>Supply Key x4", "Item/Supply Key",
       0, 2, 0},
      {[](Popup& p) { p.Init_BattlePassReward("Skua", "Skua"); }, "<color=#ffffff>Skua", "Weapon/Skua", 0, 2, 0},
      {[](Popup& p) { p.Init_OpenRandomBox("A0182", 6); }, "<color=#ffffff>Drencher 6 days", "Weapon/Drencher", 2, 1,
       1},
      {[](Popup& p) { p.Init_OpenRandomBox("A0182", 7); }, "<color=#00fffc>Drencher 7 days", "Weapon/Drencher", 2, 1,
       2},
      {[](Popup& p) { p.Init_OpenRandomBox("B2007", 15000); }, "<color=#fff700>Diver Helmet (Permanent)",
       "Equipment/Diver Helmet", 2, 1, 3},
  };
  const auto shown = [](const std::vector<Ref<Object>>& things) {
    std::vector<size_t> numbers;
    for (size_t i = 0; i < things.size(); ++i)
      if (things[i]->IsActive()) numbers.push_back(i);
    return numbers;
  };
  for (auto& row : cases) {
    SCOPED_TRACE(row.words);
    auto popup = UIManager::ShowUI<Popup>();
    row.fill(*popup);
    EXPECT_EQ(popup->itemText->text, std::string(row.words) + "</color>");
    EXPECT_EQ(popup->itemImage->sprite,
              row.picture ? AssetCache::Load<Picture>(std::string("Images/Shop/") + row.picture) : nullptr);
    EXPECT_EQ(shown(popup->title), std::vector{row.title});
    EXPECT_EQ(shown(popup->rewardText), std::vector{row.caption});
    EXPECT_EQ(shown(popup->ItemBG), std::vector{row.grade});
  }
}
