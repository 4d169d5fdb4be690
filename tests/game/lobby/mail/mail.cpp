#include <gtest/gtest.h>

#include "game/common/data/user_info.h"
#include "game/lobby/events/event_page_ui.h"
#include "game/lobby/mail/lobby_mail_ui.h"
#include "game/lobby/mail/mail_names.h"
#include "game/lobby/rewards/reward_popup.h"
#include "game/match/characters/in_game_send.h"
#include "messages/match.h"
#include "messages/rooms.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

static Ref<LobbyMailUI> Mailbox() { return UIManager::GetOpen<LobbyMailUI>(); }
static std::vector<std::string> Shown() {
  std::vector<std::string> names;
  for (Object* row : Mailbox()->itemViewTr->Children())
    if (row->IsActive()) names.push_back(row->Get<MailItemObj>()->uiMail->text);
  return names;
}

TEST(Mail, GoesIntoTheInventoryWithOneTap) {
  OnlineGame game;
  game.EnterLobby("recruit");
  const int salary = UserInfo::User().salary;
  game.Do("wait 10\npress letters\nexpect LobbyMailUI 3");
  EXPECT_TRUE(Mailbox()->uiNoMail->IsActive());
  game.Do("key back\nwait 60\npress event\nexpect Lobby_EventPageUI 3\nwait 10\npress AttendanceItem[0]/receiveButton");
  ASSERT_TRUE(game.ShowsText("500 SP"));
  game.Do("expect Popup_RewardResultMessageUI/Button 1\npress Popup_RewardResultMessageUI/Button\nwait 5");
  game.Do("press coupon\ntype couponInputField saltyard\npress use_coupon");
  ASSERT_TRUE(game.Until([&] { return !game.Message().empty(); }));
  game.CloseMessage();
  EXPECT_EQ(UserInfo::User().salary, salary) << "still in the mailbox";

  game.Do("expect letters 5\npress letters\nexpect LobbyMailUI 3\nwait 10");
  EXPECT_EQ(Shown(), (std::vector<std::string>{"Mystery Crate", "500 SP"}));
  game.Do("press MailItemObj[1]/receive\nwait 5");
  EXPECT_EQ(UserInfo::User().salary, salary + 500);
  game.Do("wait 60");
  EXPECT_EQ(Shown(), std::vector<std::string>{"Mystery Crate"});
  game.Do("press receive_all\nwait 60");
  EXPECT_TRUE(Mailbox()->uiNoMail->IsActive());
  constexpr uint32_t mysteryCrate = 4201;
  EXPECT_TRUE(UserInfo::User().xq_webitem.Has(mysteryCrate));
}

TEST(Mail, SaysIfAGiftIsReplacedBySp) {
  OnlineGame game;
  game.EnterLobby("recruit");
  for (const char* gift : {"Moray", "Moray", "Moray (7 Days)", "Moray (1 Day)"}) game.servers.Post("recruit", gift);
  game.Do("expect letters 5\npress letters\nexpect LobbyMailUI 3\nwait 10\npress MailItemObj[3]/receive\nwait 60");
  EXPECT_EQ(game.Message(), "");
  game.Do("press MailItemObj[2]/receive\nwait 60");
  EXPECT_EQ(game.Message(), "You have this already: 5,000 SP instead");
  game.CloseMessage();
  game.Do("wait 60\npress receive_all\nwait 60");
  EXPECT_EQ(game.Message(), "You have this already: 800 SP instead");

  game.CloseMessage();
  for (int i = 0; i < 15; ++i) game.servers.Post("recruit", "Moray (1 Day)");
  game.Do("press exitBtn\nwait 30\npress letters\nexpect LobbyMailUI 3\nwait 10\npress receive_all\nwait 20");
  const auto reward = UIManager::ShowUI<Popup_RewardResultMessageUI>();
  reward->Init("Crate", 1u);
  EXPECT_EQ(reward->itemText->text, "<color=#ffffff>Crate 1 day</color>") << "concerns only the letters";
  EXPECT_TRUE(game.ShowsText("1,500 SP instead"));
}

TEST(Mail, AnyNumberCanBeReceivedAtOnce) {
  constexpr int many = 200;
  OnlineGame game;
  game.EnterLobby("recruit");
  const int salary = UserInfo::User().salary;
  game.servers.Post("recruit", "5 Silver Coins");  // received last
  for (int i = 0; i < many; ++i) game.servers.Post("recruit", "10 SP");
  game.Do("expect letters 5\npress letters\nexpect LobbyMailUI 3\nwait 10");
  EXPECT_EQ(Shown().size(), size_t(many) + 1);
  game.Do("press receive_all\nwait 60\nkey back\nwait 60\npress shop\nexpect LobbyShopUI 3");
  EXPECT_FALSE(Mailbox()) << "the page can be closed meanwhile";
  EXPECT_TRUE(game.Until([&] { return UserInfo::User().salary == salary + 10 * many; }, 40));
  game.Do("wait 60");
  EXPECT_FALSE(Mailbox()) << "and doesn't reopen by itself";
  EXPECT_EQ(UserInfo::User().sp_coin, 5u) << "the shop knows the new coins";
}

TEST(Mail, IsNotLostWhenAMatchBeginsMeanwhile) {
  constexpr uint32_t crate = 4201;
  OnlineGame game;
  game.EnterLobby("veteran");
  for (int i = 0; i < 50; ++i) {
    game.servers.Post("veteran", "Mystery Crate");
    game.servers.Post("veteran", "10 CASH");
    game.servers.Post("veteran", "Tern (1 Day)");  // replaced by SP
  }
  game.Do("press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 3\npress Lobby_WaitingRoomUI/create");
  game.Do("press Popup_CreateRoomUI/create\nexpect startButton 5");
  game.servers.Ask("ann", EnterRoomReq{"", 1});
  game.servers.Ask("ann", GameReadyReq{StatusType::Ready});
  game.servers.Break("platform_mail_recive:slow");
  game.Do("wait 70\npress letters\nexpect LobbyMailUI 3\nwait 10\npress receive_all\nwait 60\nkey back\nwait 30");
  game.Do("press startButton");
  game.servers.SendInMatch("ann", EnterReq{});
  ASSERT_TRUE(game.Until([] { return InGameSend::ReadyToSend; }, 30));
  game.Do("wait 240");
  int received = 0, cash = 0;
  game.servers.Change("veteran", [&](servers::Account& account) {
    cash = account.user.cash;
    received = FindBy(account.webItems.items, &XQ_WEBITEM_DATA::item_code, crate)->item_count;
  });
  EXPECT_LT(received, 50);
  EXPECT_EQ(UserInfo::User().xq_webitem.Find(crate)->item_count, received);
  EXPECT_EQ(UserInfo::User().cash, cash);
  EXPECT_EQ(UserInfo::User().spInstead, 0) << "would be named with the next reward";
}

TEST(Mail, KeysMarkTheSupplyBoxWhileItCanBeOpened) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.servers.Post("recruit", "Supply Key x2");  // received last
  for (int i = 0; i < 15; ++i) game.servers.Post("recruit", "10 SP");
  game.Do("expect letters 5\npress letters\nexpect LobbyMailUI 3\nwait 10\npress receive_all\nwait 20\nkey back");
  game.Do("wait 120\npress event\nexpect Lobby_EventPageUI 3\nwait 5");  // no popup, as after a match, covers it
  const auto marked = [] { return UIManager::GetOpen<Lobby_EventPageUI>()->boxWaits->IsActive(); };
  EXPECT_TRUE(marked());
  game.Do("press supply_box\nexpect open_box 3\nwait 20\npress open_box\nexpect Popup_RewardResultMessageUI 3");
  EXPECT_FALSE(marked());
}

TEST(Mail, CanBeReceivedAgainAfterARefusal) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.servers.Post("recruit", "500 SP");
  game.Do("expect letters 5\npress letters\nexpect LobbyMailUI 3\nwait 10");
  game.servers.Break("platform_mail_recive:refuse");
  for (const char* button : {"receive", "receive_all"}) {
    game.Do(std::string("press ") + button);
    EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); })) << button;
    game.CloseMessage();
    game.Do("wait 5");
  }
  game.EndFault("platform_mail_recive:refuse");
  game.servers.Break("platform_mail_recive:silent");
  game.Do("press receive");
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
  game.CloseMessage();
  game.Do("wait 60");
  EXPECT_TRUE(Mailbox()->uiNoMail->IsActive()) << "only the reply was lost";
}

TEST(Mail, NamesItsItems) {
  OnlineGame game;
  const struct {
    const char *title, *message;
    int item;
    const char* name;
  } cases[] = {{"201", "3", 600001, "500 SP"},
               {"201", "", 610003, "Storm Hat (30 Days)"},
               {"202", "", 4204, "Supply Key x4"},
               {"206", "", 301800, "Skua"},
               {"206", "", 7, ""},
               {"205", "Petrel (7 Days)", 0, "Petrel (7 Days)"},
               {"214", "Sorry!", 4201, "Mystery Crate"},
               {"x", "", 380110, "Coral Breaker Pack"}};
  for (auto& [title, message, item, name] : cases)
    EXPECT_EQ(NameOf({.title = title, .item_id = item, .message = message}), name) << title << " " << item;
  for (const char* gift : {"500 SP", "Supply Key x4", "2 Silver Coins", "4 Gold Coins", "Storm Hat (30 Days)",
                           "1000 SP Coupon x3", "Petrel (7 Days)"})
    EXPECT_TRUE(PictureOfGift(gift)) << gift;
}
