#include <gtest/gtest.h>

#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/lost_connection.h"
#include "game/common/ui/message_boxes.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/events/battle_pass.h"
#include "game/lobby/shop/texts.h"
#include "game/lobby/store/iap_manager.h"
#include "messages/bills.h"
#include "messages/channels.h"
#include "messages/rooms.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

struct LobbyShopUI;
struct Popup_Info;

namespace {

struct Shopper {
  OnlineGame game;
  LobbyUserData& user = UserInfo::MutableUser();
  explicit Shopper(const char* platform = "platform=android", const char* fault = "")
      : game({.set = {platform}, .fault = fault}) {
    if (!*fault) Enter();
  }

  void Enter() {
    game.EnterLobby("recruit");  // has 5,000 cash
    EXPECT_TRUE(game.Until([] { return IAPManager::Instance()->IsInitialized(); }));
    game.Do("wait 20");
  }
  // The game ends, in whatever way, and starts again.
  void StartAgain() {
    World::Destroy(&IAPManager::Instance()->object());
    game.ReturnToTitle();
    Enter();
  }
  void Buy(const std::string& page, const std::string& card, const std::string& answer) {
    if (UIManager::IsOpen<Popup_Info>()) game.Do("press Popup_Info/close\nwait 10");
    if (!UIManager::IsOpen<LobbyShopUI>()) game.Do("press shop\nexpect LobbyShopUI 3\nwait 5");
    game.Do(page + "\nwait 20\npress " + card + "/buy\nwait 20\npress Popup_Info/buy\nwait 20\npress StoreWindow/" +
            answer);
  }
  void BuyCash(const std::string& answer) {
    Buy("press LobbyShopUI/cash\nwait 5\npress money", "CashItemObj[\"900 CASH\"]", answer);
  }
  void ExpectMessage(int text) {
    EXPECT_TRUE(game.Until([&] { return game.Message() == GetText(text); }, 40)) << GetText(text);
    game.CloseMessage();
  }
};

// The two kinds of store have different receipts.
void ExpectOnlyPaidPurchases(const char* platform) {
  Shopper shopper(platform);
  for (const char* answer : {"cancel", "fail"}) {
    shopper.BuyCash(answer);
    shopper.ExpectMessage(Texts::notBought);
    EXPECT_EQ(shopper.user.cash, 5000) << answer;
  }
  shopper.BuyCash("pay");
  shopper.ExpectMessage(Texts::bought);
  EXPECT_EQ(shopper.user.cash, 5900);
  shopper.StartAgain();
  EXPECT_EQ(shopper.user.cash, 5900) << "only once";
}

}  // namespace

TEST(Store, OnlyGrantsPaidPurchases) { ExpectOnlyPaidPurchases("platform=android"); }
TEST(Store, OfTheOtherKindOnlyGrantsPaidPurchases) { ExpectOnlyPaidPurchases("platform=iphone"); }

// Wherever a purchase is interrupted, the next start completes it: it is either paid and granted, or neither.
TEST(Store, InterruptedPurchasesAreGrantedOnceAtTheNextStart) {
  Shopper shopper;
  const struct {
    const char* fault;
    int cash;  // after the next start
  } cases[] = {{"store_buy:cut", 5900},
               {"platform_google_bill_check:silent", 6800},
               {"platform_google_bill_check:cut", 7700},  // granted, but the reply was lost
               {"store_finish:silent", 8600}};            // granted, but the store doesn't know
  for (auto& one : cases) {
    SCOPED_TRACE(one.fault);
    ASSERT_TRUE(shopper.game.servers.Break(one.fault));
    shopper.BuyCash("pay");
    shopper.game.Do("wait 100");
    shopper.game.EndFault(one.fault);
    shopper.StartAgain();
    EXPECT_EQ(shopper.user.cash, one.cash);
    if (!shopper.game.Message().empty()) shopper.game.CloseMessage();
  }
  shopper.BuyCash("pay");
  shopper.StartAgain();  // immediately after paying
  EXPECT_EQ(shopper.user.cash, 9500);
}

// The servers refused the first receipt. Accepting a second one for the same product must not complete both.
TEST(Store, TwoPaymentsAreGrantedTwice) {
  Shopper shopper;
  ASSERT_TRUE(shopper.game.servers.Break("platform_google_bill_check:refuse"));
  shopper.BuyCash("pay");
  shopper.ExpectMessage(Texts::notBought);
  shopper.game.EndFault("platform_google_bill_check:refuse");
  shopper.BuyCash("pay");
  shopper.ExpectMessage(Texts::bought);
  EXPECT_EQ(shopper.user.cash, 5900);
  shopper.StartAgain();
  EXPECT_EQ(shopper.user.cash, 6800);
}

TEST(Store, RestoresRefusedPaymentsOnIPhones) {
  Shopper shopper("platform=iphone");
  IAPManager& store = *IAPManager::Instance();
  ASSERT_TRUE(shopper.game.servers.Break("platform_apple_bill_check:refuse"));
  shopper.BuyCash("pay");
  shopper.ExpectMessage(Texts::notBought);
  shopper.game.EndFault("platform_apple_bill_check:refuse");
  EXPECT_TRUE(store.HadPurchase("cash_900"));
  store.RestorePurchase();
  EXPECT_TRUE(shopper.game.Until([&] { return !store.HadPurchase("cash_900"); }));
  EXPECT_EQ(shopper.user.cash, 5900);
}

TEST(Store, IsRetriedAfterAFailure) {
  Shopper shopper("platform=android", "store_products:refuse");
  shopper.game.EnterLobby("recruit");
  shopper.game.Do("press shop\nexpect LobbyShopUI 3\nwait 5\npress LobbyShopUI/cash\nwait 5\npress money\nwait 20");
  shopper.game.Do("press CashItemObj[\"900 CASH\"]/buy\nwait 20\npress Popup_Info/buy");
  shopper.ExpectMessage(Texts::noAnswer);
  shopper.game.Do("wait 20");  // this request is refused as well
  shopper.game.EndFault("store_products:refuse");
  shopper.game.Do("press Popup_Info/buy");  // asks the store again
  shopper.ExpectMessage(Texts::noAnswer);
  shopper.game.Do("wait 20\npress Popup_Info/buy\nwait 20\npress StoreWindow/pay");
  shopper.ExpectMessage(Texts::bought);
}

TEST(Store, OpensAPackageOnceItIsPaid) {
  constexpr uint32_t package = 4301;
  Shopper shopper;
  shopper.game.servers.Change("recruit", [](servers::Account& account) {
    account.webItems.items.push_back({.item_code = package, .item_timeleft = permanentDays, .item_count = 1});
  });
  for (int says : {Texts::notBought, Texts::bought}) {
    if (says == Texts::notBought) shopper.game.servers.Break("setitemattribute:refuse");
    shopper.game.servers.Tell("recruit", PlatformBuyPackageItemNotice{package});
    shopper.ExpectMessage(says);
    shopper.game.EndFault("setitemattribute");
  }
  EXPECT_TRUE(shopper.game.Until([&] { return shopper.user.letters > 0; })) << "the first gift has arrived";
}

TEST(Store, SellsPassesAndPackages) {
  Shopper shopper;
  shopper.Buy("press items\nwait 5\npress packages", "ItemItemObj[\"PRIVATE DAILY PACKAGE\"]", "pay");
  shopper.ExpectMessage(Texts::bought);
  EXPECT_TRUE(shopper.game.Until([&] { return shopper.user.month_packages == std::vector<int>{252633}; }));
  shopper.game.Do("press exitBtn\nwait 20\npress battle_pass\nexpect Lobby_BattlePass 3\nwait 20");
  shopper.game.Do("press noncom\nwait 60\npress Lobby_BattlePass/buy\nwait 20\npress StoreWindow/pay");
  EXPECT_TRUE(shopper.game.Until([] { return BattlePass::OfPlayer().IsBought(2); }));
}

// Also without restarting the game.
TEST(Store, UnfinishedPurchasesAreGrantedWhenTheSameAccountReturns) {
  Shopper shopper;
  const std::pair<const char*, int> faults[] = {{"platform_google_bill_check:refuse", Texts::notBought},
                                                {"platform_google_bill_check:silent", Texts::mayStillCome}};
  for (auto& [fault, says] : faults) {
    ASSERT_TRUE(shopper.game.servers.Break(fault));
    shopper.BuyCash("pay");
    shopper.ExpectMessage(says);
    if (says == Texts::notBought) shopper.game.Do("wait 1500");  // the bill isn't sent again
  }
  shopper.game.EndFault(faults[0].first);
  shopper.game.ReturnToTitle();
  shopper.game.EnterLobby("veteran");
  EXPECT_FALSE(shopper.game.Until([&] { return !shopper.game.Message().empty(); })) << "concerns the other account";
  shopper.game.ReturnToTitle();
  shopper.Enter();
  EXPECT_EQ(shopper.user.cash, 6800);
}

TEST(Store, IsOnlyWaitedForInTheLobby) {
  Shopper shopper;
  ASSERT_TRUE(shopper.game.servers.Break("platform_google_bill_check:silent"));
  shopper.BuyCash("pay");
  shopper.game.Do("wait 60");
  SessionErrorChecker::InputErrorMsg(ConnectionLoss::NetworkError);
  shopper.ExpectMessage(Texts::connectionLost);
  shopper.game.Do("expect LoginUI 20\nwait 700");
  EXPECT_EQ(shopper.game.Message(), "") << "at the title";

  shopper.game.EndFault("platform_google_bill_check:silent");
  shopper.Enter();
  ASSERT_TRUE(shopper.game.servers.Break("store_buy:silent"));  // for 20 seconds
  for (const int result : {Texts::bought, Texts::notBought}) {
    if (result == Texts::notBought) shopper.game.servers.Break("store_unfinished:refuse");
    shopper.BuyCash("pay");
    shopper.game.Do("press Popup_Info/close\nwait 20\npress exitBtn\nwait 40");
    shopper.game.servers.Ask("ann", EnterChannelReq{shopper.user.my_channel});
    shopper.game.servers.Ask("ann", SearchInServerReq{});
    shopper.game.Do("press quick_match\nexpect InGameUI 30");
    const auto isInterrupted = [] { return UIManager::IsOpen<Popup_LoadingUI>() || UIManager::IsOpen<TextUI>(); };
    EXPECT_FALSE(shopper.game.Until(isInterrupted, 30)) << "in a match";
    shopper.game.ReturnFromMatch();
    shopper.ExpectMessage(result);
  }
}

TEST(Store, GrantsWhatIsPaidDuringAChangeOfServers) {
  Shopper shopper;
  for (const char* slow : {"store_buy:slow", "relogin:slow"}) ASSERT_TRUE(shopper.game.servers.Break(slow));
  shopper.BuyCash("pay");
  shopper.game.Do("press Popup_Info/close\nwait 10\npress exitBtn\nwait 30\npress ServerText\nexpect enter 5");
  shopper.game.Do("press ServerOBJ[1]\npress enter");
  EXPECT_TRUE(shopper.game.Until([&] { return shopper.game.Message() == GetText(Texts::bought); }, 6));
  EXPECT_EQ(shopper.user.cash, 5900);
  EXPECT_EQ(shopper.user.my_server, 1);
}
