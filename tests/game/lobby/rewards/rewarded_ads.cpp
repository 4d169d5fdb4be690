#include <gtest/gtest.h>

#include "engine/app/settings.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/rewards/ad_mob_manager.h"
#include "game/lobby/rewards/texts.h"
#include "messages/sign_in.h"
#include "online_game.h"

struct LobbyShopUI;
struct Popup_RewardResultMessageUI;

TEST(RewardedAds, ArePaidWhenWatchedToTheEnd) {
  OnlineGame game({.set = {"films=3"}, .date = "2026-12-24 18:00"});  // the limit is per day
  game.EnterLobby("recruit");
  game.Do("press shop\nexpect LobbyShopUI 3\nwait 5\npress LobbyShopUI/cash\nexpect film 3");
  const Ref<AdMobManager> ads = World::FindComponent<AdMobManager>();
  const struct {
    int seconds, salary;
    const char *closing, *state;
  } cases[] = {{5, 50000, "press FilmWindow/close", "Ad Loaded"},
               {5, 50000, "key back", "Ad Loaded"},
               {16, 50300, "press FilmWindow/close", "Ad Loaded"},
               {200, 50600, "press FilmWindow/close", "Ad Loaded"},
               {16, 50900, "key back", "Ad Failed To Load"}};
  for (auto& one : cases) {
    SCOPED_TRACE(std::string(one.closing) + " after " + std::to_string(one.seconds));
    game.Do("press film\nwait " + std::to_string(one.seconds * 60) + "\n" + one.closing + "\nwait 30");
    EXPECT_EQ(UserInfo::User().salary, one.salary);
    EXPECT_EQ(ads->state->text, one.state);
    EXPECT_FALSE(ads->adBG->IsActive());
    if (UIManager::IsOpen<Popup_RewardResultMessageUI>()) game.Do("key back\nwait 20");
  }
  game.Do("press film\nwait 5");
  EXPECT_EQ(ads->state->text, "Ad is Not Loaded");
  EXPECT_FALSE(ads->adBG->IsActive());
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

// The captain may remove the player from the room during the ad, for example.
TEST(RewardedAds, ArePaidEvenIfTheShopHasClosed) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press shop\nexpect LobbyShopUI 3\nwait 5\npress LobbyShopUI/cash\nexpect film 3\npress film\nwait 60");
  UIManager::CloseUI<LobbyShopUI>();
  game.Do("wait 900\npress FilmWindow/close\nwait 30");
  EXPECT_EQ(UserInfo::User().salary, 50300);
}

// The player gets the reward once, whether the request or only the reply got lost.
TEST(RewardedAds, ArePaidAfterALostConnection) {
  OnlineGame game;
  game.EnterLobby("recruit");
  int salary = 50000;
  for (const char* fault : {"platform_serverlist:cut", "platform_admob_reward:cut"}) {
    SCOPED_TRACE(fault);
    game.Do("press shop\nexpect LobbyShopUI 3\nwait 5\npress LobbyShopUI/cash\nexpect film 3\npress film\nwait 960");
    game.servers.Break(fault);
    Send(PlatformServerListReq{});
    game.Do("wait 5\npress FilmWindow/close");
    ASSERT_TRUE(game.ShowsText(GetText(Texts::connectionLost)));
    game.EndFault(fault);
    game.CloseMessage();
    game.Do("expect LoginUI 20");
    game.EnterLobby("recruit");
    game.Do("expect Popup_RewardResultMessageUI 3\nwait 400");
    EXPECT_EQ(UserInfo::User().salary, salary += 300);
    game.Do("key back\nwait 20");
  }
}

TEST(RewardedAds, ThatFailToPlayDoNotBlockTheScreen) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press shop\nexpect LobbyShopUI 3\nwait 5\npress LobbyShopUI/cash\nexpect film 3");
  for (auto& [trouble, seconds] : {std::pair("show", 1), {"silent", 181}}) {
    Settings::Set("film_trouble", trouble);
    game.Do("press film\nwait " + std::to_string(seconds * 60) + "\nexpect film 1");
    EXPECT_EQ(World::FindComponent<AdMobManager>()->state->text, "Ad Loaded") << trouble;
    EXPECT_EQ(UserInfo::User().salary, 50000) << trouble;
  }
}

TEST(RewardedAds, WithoutAPaymentDoNotCountAsALostConnection) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press shop\nexpect LobbyShopUI 3\nwait 5\npress LobbyShopUI/cash\nexpect film 3");
  game.servers.Break("platform_admob_reward:silent");
  for (int i = 0; i < 3; ++i) {
    game.Do("press film\nwait 960\npress FilmWindow/close");
    EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
    EXPECT_EQ(game.Message(), GetText(Texts::noRewardNow));
    game.CloseMessage();
    game.Do("wait 30");
  }
}
