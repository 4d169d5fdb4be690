#include <gtest/gtest.h>

#include "engine/ui/find.h"
#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/texts.h"
#include "game/lobby/events/event_page_ui.h"
#include "game/lobby/events/texts.h"
#include "game/lobby/rewards/reward_popup.h"
#include "online_game.h"

struct Popup_BuyCoin;

namespace {

struct SupplyBoxPages : testing::Test {
  OnlineGame game;
  LobbyUserData& user = UserInfo::MutableUser();
  SupplyBoxPages() {
    game.EnterLobby("veteran");  // has 60 keys and 60 coins
    game.Do("press event\nexpect Lobby_EventPageUI 3\nwait 5\npress supply_box\nexpect open_box 3\nwait 20");
  }
  Ref<SupplyBoxPage> Page() { return UIManager::GetOpen<Lobby_EventPageUI>()->supplyBox; }
  std::vector<std::string> Inside() {
    std::vector<std::string> names;
    for (Object* item : Page()->boxContent->Children()) {
      if (!item->IsActive()) continue;
      const auto thing = item->Get<SupplyBoxItem>();
      names.push_back(thing->nameText->text + thing->quantityLeftText->text);
    }
    return names;
  }
};

}  // namespace

TEST_F(SupplyBoxPages, OpeningTakesTwoKeysAndNewContentsACoin) {
  const auto before = Inside();
  EXPECT_EQ(before.size(), 8u);
  game.Do("press new_contents\nwait 60");
  EXPECT_EQ(user.supplybox_coin, 59u);
  EXPECT_NE(Inside(), before);

  const auto inside = Inside();
  game.Do("press open_box\nexpect Popup_RewardResultMessageUI 3");
  EXPECT_EQ(user.supplybox_key, 58u);
  EXPECT_EQ(Page()->goodsText[1]->text, "58");
  EXPECT_FALSE(UIManager::GetUI<Popup_RewardResultMessageUI>(false)->itemText->text.empty());
  game.Do("touch 1 down 530 474\ntouch 1 up\nwait 10");
  EXPECT_TRUE(UIManager::IsOpen<Popup_RewardResultMessageUI>()) << "a quick second tap must not press OK";
  game.Do(
      "expect Popup_RewardResultMessageUI/Button 1\npress Popup_RewardResultMessageUI/Button\nwait 10\npress open_box");
  EXPECT_TRUE(game.Until([&] { return user.supplybox_key == 56; })) << "another box can be opened";
}

TEST_F(SupplyBoxPages, CountKeysFromTheShop) {
  game.Do("press exitBtn\nwait 60\npress shop\nexpect LobbyShopUI 3\nwait 20\npress items\nwait 20");
  game.Do("press ItemItemObj[\"SUPPLY KEY\"]/buy\nwait 20\npress Popup_Info/buy\nwait 20");
  EXPECT_EQ(user.supplybox_key, 61u);
}

TEST_F(SupplyBoxPages, ShowThePrizeEvenAfterLeavingThePage) {
  game.Do("press open_box\nwait 5\npress attendance\nexpect Popup_RewardResultMessageUI 3");
  EXPECT_EQ(user.supplybox_key, 58u);
}

TEST_F(SupplyBoxPages, ShowALatePrizeDuringTheNextRequest) {
  game.servers.Break("game:dead");
  game.Do("press open_box\nwait 620");
  game.CloseMessage();
  game.Do("wait 5\npress new_contents\nwait 30");
  game.EndFault("game:dead");
  game.Do("expect Popup_RewardResultMessageUI 3");
}

TEST_F(SupplyBoxPages, TakeKeysAndCoinsOnlyOnceIfThePlayerTriesAgainAfterATimeout) {
  for (const char* button : {"new_contents", "open_box"}) {
    game.servers.Break("game:dead");
    game.Do(fmt::format("press {}\nwait 620", button));
    game.CloseMessage();
    game.Do(fmt::format("wait 5\npress {}\nwait 30", button));
    game.EndFault("game:dead");
    game.Do("wait 60");
  }
  EXPECT_EQ(user.supplybox_coin, 59u);
  EXPECT_EQ(user.supplybox_key, 58u);
}

TEST_F(SupplyBoxPages, SayWhichCurrencyIsMissing) {
  const struct {
    uint32_t keys, coins;
    const char* button;
    int says;
  } cases[] = {{1, 9, "open_box", Texts::tooFewKeys},
               {0, 9, "open_box", Texts::tooFewKeys},
               {9, 0, "new_contents", Texts::noSupplyCoin}};
  for (auto& one : cases) {
    user.supplybox_key = one.keys, user.supplybox_coin = one.coins;
    game.Do(fmt::format("press {}\nwait 5", one.button));
    EXPECT_TRUE(game.ShowsText(GetText(one.says))) << one.button << one.keys;
    game.Do("press Popup_SupplyBoxMessageUI/Button\nwait 5");
  }
  user.salary = 999;  // a coin costs 1,000
  UIManager::OpenUI(ScreenOf<Popup_BuyCoin>());
  game.Do("wait 10\npress Popup_BuyCoin/ok\nwait 5");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::tooLittleSpForCoin)));

  for (auto [sent, kept] : {std::pair(30000u, 30000u), {30001u, 0u}}) {
    game.servers.Tell("veteran", SupplyCoinKeyCountNotice{sent, 5});
    game.Do("wait 5");
    EXPECT_EQ(user.supplybox_key, kept);
  }
}

TEST_F(SupplyBoxPages, WorkAgainAfterARefusalOrTimeout) {
  for (const char* fault : {"supplybox_use:refuse", "supplybox_refresh:refuse", "supplybox_use:silent",
                            "supplybox_refresh:silent", "supplybox_item:refuse"}) {
    SCOPED_TRACE(fault);
    const std::string button = std::string(fault).starts_with("supplybox_use") ? "open_box" : "new_contents";
    ASSERT_TRUE(game.servers.Break(fault));
    game.Do(std::string(fault).starts_with("supplybox_item") ? "press attendance\nwait 20\npress supply_box"
                                                             : "press " + button);
    EXPECT_TRUE(game.ShowsText(GetText(Texts::noAnswer)));
    game.CloseMessage();
    game.EndFault(fault);
    game.Do("wait 5\npress supply_box\nwait 20\npress open_box\nexpect Popup_RewardResultMessageUI/Button 3");
    game.Do("press Popup_RewardResultMessageUI/Button\nwait 20");
  }
}

TEST_F(SupplyBoxPages, ShowRemainingPrizesAndOdds) {
  game.servers.Tell("veteran", SupplyBoxFullItemAck{{{XQ_SUPPLYBOX_FULL_ITEM_INFO::Top, 500001, 1, "A5815"},
                                                     {XQ_SUPPLYBOX_FULL_ITEM_INFO::Common, 500020, 3, "F4203"}}});
  game.servers.Tell("veteran", SupplyBoxItemAck{{}, {{500001, 1}, {500020, 1}, {77, 1}}});
  game.Do("wait 5");
  EXPECT_EQ(Inside(), (std::vector<std::string>{"<color=#fff700>Frost Heron</color>1",
                                                "<color=#ffffff>1,000 SP Coupon</color>3"}));
  game.Do("press Lobby_EventPageUI/odds\nwait 20");
  EXPECT_TRUE(game.ShowsText("25.0 %"));
  game.Do("press Popup_PercentagePage/close\nwait 20");

  game.servers.Tell("veteran", SupplyBoxUpdateItemCountNotice{500020, 2});
  game.Do("wait 5");
  EXPECT_EQ(Inside().at(1), "<color=#ffffff>1,000 SP Coupon</color>2");
}

TEST_F(SupplyBoxPages, LeadToTheShopForMoreCoinsAndBack) {
  game.Do(
      "press buy_coins\nwait 30\npress CashItemObj[\"5 SUPPLY COINS\"]/buy\nwait 20\npress Popup_Info/buy\nwait 20");
  game.CloseMessage();
  game.Do("wait 5\npress exitBtn\nwait 30");
  EXPECT_EQ(Page()->goodsText[0]->text, "65");
}

TEST_F(SupplyBoxPages, TheStripStopsAtItsEnds) {
  game.Do("press strip_left\npress strip_left\npress strip_left\npress strip_left\nwait 60");
  EXPECT_FLOAT_EQ(Page()->boxContent->LocalPosition().x, -2 * (226 + 13.6f));
  game.Do("press strip_right\npress strip_right\npress strip_right\nwait 60");
  EXPECT_FLOAT_EQ(Page()->boxContent->LocalPosition().x, 0);

  const PixelBox strip = PixelsOf(Page()->slot->object());  // scrolls by finger, then with an arrow
  const int left = strip.from.x + 5, right = strip.to.x - 5, y = strip.from.y + 20;
  game.Do(fmt::format("touch 1 down {1} {3}\ntouch 1 move {2} {3}\ntouch 1 move {0} {3}\nwait 2\ntouch 1 up\nwait 60",
                      left, right, right - 40, y));
  EXPECT_FLOAT_EQ(Page()->boxContent->LocalPosition().x, -2 * (226 + 13.6f));
  game.Do("press strip_right\nwait 60");
  EXPECT_FLOAT_EQ(Page()->boxContent->LocalPosition().x, -(226 + 13.6f));
}
