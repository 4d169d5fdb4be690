#include <gtest/gtest.h>

#include "game/common/data/user_info.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/people/badge_reward_ui.h"
#include "game/lobby/people/emble_ui.h"
#include "game/lobby/people/user_profile_ui.h"
#include "messages/match_start.h"
#include "messages/profile.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

using UserInfo::User;

TEST(Emblems, AreSelectedAndDeselectedByTouch) {
  OnlineGame game;
  game.EnterLobby("veteran");
  UIManager::OpenUI<EmbleUI>();
  const Ref<EmbleUI> collection = UIManager::GetOpen<EmbleUI>();
  const auto chosen = [] { return std::pair(User().current_emblem_define_id, User().current_title_define_id); };
  const auto& grid = *collection->Emble_Scroller_View->UseScrollerView;
  EXPECT_LT(grid.NormalizedPosition().y, .5f) << "scrolled to the current one, which is among the last";
  const struct {
    EmblemType type;
    int id;
    std::pair<int, int> then;
  } touches[] = {
      {EmblemType::Emblem, 1, {0, 1}},  // worn from the start: takes it off
      {EmblemType::Emblem, 5, {5, 1}}, {EmblemType::Title, 5, {5, 5}},  {EmblemType::Title, 5, {5, 0}},
      {EmblemType::Title, 5, {5, 5}},  {EmblemType::Emblem, 5, {5, 5}}, {EmblemType::Emblem, 5, {0, 5}},
  };
  for (auto& [type, id, then] : touches) {
    type == EmblemType::Emblem ? collection->TouchEmblem(id, true) : collection->TouchTitle(id, true);
    EXPECT_EQ(chosen(), then) << id;
    EXPECT_EQ(collection->CheckEmblem(), then.first != 0);
    EXPECT_EQ(collection->CheckTitle(), then.second != 0);
  }
  EXPECT_EQ(collection->Stat_speed->text, "+0.05");
  collection->TouchEmblem(7, false);
  EXPECT_EQ(chosen(), std::pair(0, 5)) << "locked";

  UIManager::CloseUI<EmbleUI>();
  game.Do("wait 2");
  ShowProfile("Veteran");
  ASSERT_TRUE(game.Until([] { return UIManager::IsOpen<Popup_UserProfileUI>(); }));
  EXPECT_EQ(UIManager::GetOpen<Popup_UserProfileUI>()->userTitleImage->sprite, Badges(EmblemType::Title).Image(5))
      << "saved by the server";
}

TEST(Emblems, AreSavedHoweverThePageIsLeft) {
  OnlineGame game;
  game.EnterLobby("veteran");
  UIManager::OpenUI<EmbleUI>();
  const auto isKept = [&](int id) {
    game.Do("wait 2");
    int kept = 0;
    game.servers.Change("veteran", [&](const servers::Account& account) { kept = account.emblems.current; });
    return kept == id;
  };
  UIManager::GetOpen<EmbleUI>()->TouchEmblem(5, true);
  game.Do("leave\nreturn");
  EXPECT_TRUE(isKept(5)) << "the player may not come back";
  UIManager::GetOpen<EmbleUI>()->TouchEmblem(6, true);
  UserInfo::Room().isquick_match = true;
  game.servers.Tell("veteran", DataLoadingStart{});
  EXPECT_TRUE(isKept(6)) << "a match begins";
}

TEST(Emblems, NewOnesAreShownOnceAndComeFirst) {
  OnlineGame game;
  game.servers.Change("recruit", [](servers::Account& account) {
    account.emblems.emblems = {{.define_id = 1}};
    account.emblems.current = 1;
  });
  game.EnterLobby("recruit");
  UIManager::OpenUI<EmbleUI>();
  const auto placeOfName = [] { return UIManager::GetOpen<EmbleUI>()->miniTextPrefab->object().AnchoredPosition().x; };
  const float before = placeOfName();
  using Popup = Popup_Emblem_TItle_RewardUI;
  const auto first = [] {
    const auto& grid = *UIManager::GetOpen<EmbleUI>()->Title_Scroller_View;
    return grid.ItemArrayNumList()[0];
  };
  EXPECT_EQ(first(), 0);
  game.servers.Tell("recruit", TitleAcquireNotice{9, 7});
  game.servers.Tell("recruit", EmblemAcquireNotice{9, 7});
  game.Do("expect Popup_Emblem_TItle_RewardUI 2");
  EXPECT_EQ(UIManager::GetOpen<Popup>()->item_name_text->text, "Long Shot");
  EXPECT_EQ(first(), 8);
  EXPECT_GT(placeOfName(), before) << "the name stays below its emblem";
  game.Do("wait 60\npress Popup_Emblem_TItle_RewardUI/Button\nwait 60");
  EXPECT_TRUE(UIManager::GetOpen<Popup>()->Emblem_ImageObj->object().IsActive()) << "shown one after the other";
  game.Do("press Popup_Emblem_TItle_RewardUI/Button");
  game.servers.Tell("recruit", TitleAcquireNotice{9, 30});
  game.servers.Tell("recruit", EmblemAcquireNotice{5000, 30});  // unknown to this client
  game.Do("wait 5");
  EXPECT_FALSE(UIManager::IsOpen<Popup>());
  ASSERT_EQ(User().xq_title.size(), 1u);
  EXPECT_EQ(User().xq_title[0].timeleft, 30);
}
