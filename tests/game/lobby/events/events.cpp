#include <gtest/gtest.h>

#include <fstream>

#include "engine/app/browser.h"
#include "engine/app/console.h"
#include "engine/app/preferences.h"
#include "engine/app/settings.h"
#include "game/common/data/calendar.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/rank_name.h"
#include "game/lobby/events/battle_pass_ui.h"
#include "game/lobby/events/discount_popup.h"
#include "game/lobby/events/event_page_ui.h"
#include "game/lobby/events/season_popup.h"
#include "game/lobby/events/texts.h"
#include "game/lobby/shop/texts.h"
#include "game/start/home/event_list.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

static Ref<Lobby_EventPageUI> Page() { return UIManager::GetOpen<Lobby_EventPageUI>(); }
static bool AttendanceAlarm() { return UIManager::GetUI<LobbyTopUI>(false)->attendanceNoticeObj->IsActive(); }
static std::vector<int> Waiting(Object& days) {  // days that can be claimed, starting at 1
  std::vector<int> waiting;
  for (size_t i = 0; i < days.Children().size(); ++i)
    if (days.Child(i)->Get<AttendanceItem>()->todayItem->IsActive()) waiting.push_back(int(i) + 1);
  return waiting;
}

TEST(Attendance, ANewDayBringsAnotherRewardEvenWhileThePageIsOpen) {
  OnlineGame game({.date = "2026-12-24 23:59:20"});
  game.EnterLobby("recruit");
  EXPECT_TRUE(game.Until(AttendanceAlarm)) << "a reward is waiting";
  game.Do("press event\nexpect Lobby_EventPageUI 3\nwait 5");
  EXPECT_EQ(Waiting(*Page()->content[0]), std::vector<int>{1});
  game.Do("press AttendanceItem[0]/receiveButton\nexpect Popup_RewardResultMessageUI 3\nwait 30");
  EXPECT_TRUE(game.ShowsText("500 SP"));
  game.Do("press Popup_RewardResultMessageUI/Button");
  EXPECT_EQ(Waiting(*Page()->content[0]), std::vector<int>());
  EXPECT_EQ(Page()->eventRemainingWork->text, "27 " + GetText(Texts::daysToGo));
  EXPECT_FALSE(AttendanceAlarm());

  EXPECT_TRUE(game.Until(AttendanceAlarm, 100)) << "midnight";
  EXPECT_EQ(Waiting(*Page()->content[0]), std::vector<int>{2});
  game.Do("press AttendanceItem[1]/receiveButton\nexpect Popup_RewardResultMessageUI 3");
  EXPECT_FALSE(AttendanceAlarm());
}

TEST(Attendance, ARefusalUpdatesThePage) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press event\nexpect Lobby_EventPageUI 3\nwait 5");
  game.servers.Ask("recruit", AttendanceCheckReq{1, 202612});  // on another device
  game.Do("press AttendanceItem[0]/receiveButton");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::notClaimed)));
  game.CloseMessage();
  game.Do("wait 5");
  EXPECT_EQ(Waiting(*Page()->content[0]), std::vector<int>()) << "the page shows the server's state";
  game.Do("press missions\nwait 20\npress coupon\nwait 5");
  EXPECT_TRUE(Page()->pages[Lobby_EventPageUI::Coupon]->IsActive());
}

TEST(Attendance, UsesTheServersDateNotTheDevices) {
  OnlineGame game({.date = "2026-12-24 18:00"});
  game.EnterLobby("veteran");
  game.servers.Ask("ann", SearchInServerReq{});
  game.Do("press quick_match\nexpect InGameUI 30");
  constexpr int week = 7 * 24 * 60 * 60;
  Calendar::Set(Calendar::Now() + week);  // as if the device's clock was changed during the match
  game.ReturnFromMatch();
  game.Do("expect Lobby_MainUI 20\nwait 30");
  EXPECT_EQ(Calendar::Today(), 20261224);
}

TEST(Season, ADayClaimedElsewhereIsNoLongerOffered) {
  OnlineGame game;
  game.EnterLobby("recruit");
  UIManager::GetUI<LobbyTopUI>(false)->OnClick_WarHorseEvent();
  game.Do("expect Popup_ExchangeEvent 3\nwait 10");
  game.servers.Change("recruit", [](servers::Account& account) { account.events.season.days = 12; });
  game.Do("press AttendanceItem[0]/receiveButton");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::notClaimed)));
  game.CloseMessage();
  game.Do("wait 5");
  EXPECT_EQ(Waiting(*UIManager::GetOpen<Popup_ExchangeEvent>()->content[0]), std::vector<int>());
}

TEST(Missions, ShowTodaysProgress) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press event\nexpect Lobby_EventPageUI 3\nwait 5\npress missions\nwait 20");
  game.servers.Tell("recruit", PlatformCheckIngameMissionRewardInfoNotice{
                                   {{1, "N"}, {3, "N"}, {5, "N"}, {4, "Y"}, {6, "N"}, {99, "N"}, {-1, "N"}}});
  game.Do("wait 10");
  game.servers.Tell("recruit", PlatformCheckIngameMissionRecordInfoNotice{3, 10, 1, 9});
  game.Do("wait 10");
  const struct {
    const char* progress;
    int button;
  } rows[] = {{"100 %", Texts::claim},
              {"100 %", Texts::claim},
              {"5 %", Texts::inProgress},
              {"100 %", Texts::claimed},
              {"3 %", Texts::inProgress}};
  for (size_t i = 0; i < std::size(rows); ++i) {
    EXPECT_EQ(Page()->DailtMission_Items[i]->ProgressCount->text, rows[i].progress) << i;
    EXPECT_EQ(Page()->DailtMission_Items[i]->ButtonText->text, GetText(rows[i].button)) << i;
  }
  for (size_t i = std::size(rows); i < 8; ++i) EXPECT_FALSE(Page()->DailtMission_Items[i]->object().IsActive()) << i;
  EXPECT_TRUE(AttendanceAlarm());
  game.Do("press Item_DailtMission[2]/claim\nwait 5");
  EXPECT_EQ(game.Message(), GetText(Texts::notFinished));
}

TEST(Missions, AreMarkedAsClaimedAtOnce) {
  OnlineGame game({.date = "2026-12-24 12:00"});
  game.servers.Change("recruit", [](servers::Account& account) {
    account.events.missions = {.day = 20261224, .seconds = 1200, .kills = 100, .headshots = 6};
  });
  game.EnterLobby("recruit");
  game.Do("press event\nexpect Lobby_EventPageUI 3\nwait 5\npress missions\nwait 20");
  game.servers.Break("game:slow");
  game.Do("press Item_DailtMission[0]/claim\nexpect Popup_RewardResultMessageUI/Button 9");
  EXPECT_EQ(Page()->DailtMission_Items[0]->ButtonText->text, GetText(Texts::claimed));
  game.Do("press Popup_RewardResultMessageUI/Button\nwait 5\npress missionCompleteBtn");
  game.Do("expect Popup_RewardResultMessageUI/Button 9");
  EXPECT_FALSE(Page()->missionCompleteBtn->object().IsActive());
}

TEST(BattlePass, ShowsWhatCanBeClaimed) {
  OnlineGame game;
  game.EnterLobby("recruit");
  BattlePass pass;
  pass.battlePassInfo.resize(19);
  const auto& rewards = BattlePass::Rewards();
  const auto at = [&](int rank, int slot) {
    return *std::find_if(rewards.begin(), rewards.end(),
                         [&](auto& one) { return one.rank == rank && one.slot == slot; });
  };
  using enum BattlePass::State;
  const struct {
    int rank, slot, playersRank, state, bought;
    BattlePass::State expected;
    const char* why;
  } cases[] = {{10, 0, 9, 0, 0, Locked, "a rank too low"},   {10, 0, 10, 0, 0, ToClaim, "free"},
               {10, 0, 10, -1, 0, Locked, "not for free"},   {10, 0, 10, -1, 1, ToClaim, "but with the pass"},
               {10, 0, 10, 1, 0, Received, "taken"},         {10, 1, 10, 0, 0, Locked, "takes the pass"},
               {10, 1, 10, 0, 1, ToClaim, "has the pass"},   {10, 3, 10, 0, 0, ToClaim, "marked as free"},
               {18, 2, 30, 0, 0, Locked, "without the pass"}};
  for (auto& one : cases) {
    const BattlePass::Reward reward = at(one.rank, one.slot);
    UserInfo::MutableUser().rank = one.playersRank;
    pass.battlePassInfo[reward.row].rewards[size_t(one.slot)] = one.state;
    pass.battlePassInfo[reward.row].m_nIsPay = one.bought;
    EXPECT_EQ(pass.StateOf(reward), one.expected) << one.why;
  }
  pass.battlePassInfo.clear();
  EXPECT_EQ(pass.StateOf(at(10, 0)), Locked) << "no data from the server yet";
}

TEST(BattlePass, GivesEachRewardOnceAndMoreWithThePass) {
  OnlineGame game;
  game.EnterLobby("recruit");
  EXPECT_TRUE(game.Until([] { return UIManager::GetUI<LobbyTopUI>(false)->passNoticeObj->IsActive(); }));
  game.Do("press battle_pass\nexpect Lobby_BattlePass 3\nwait 10\npress BattlePassItem[0]/claim");
  game.Do("expect Popup_RewardResultMessageUI 3\nwait 30\npress Popup_RewardResultMessageUI/Button\nwait 5");
  const auto states = [] {
    std::string all;
    for (Object* item : UIManager::GetOpen<Lobby_BattlePass>()->rewards[0]->Children())
      for (size_t i = 0; i < 3; ++i)
        if (item->Get<BattlePassItem>()->buttonObjs[i]->IsActive()) all += "CLR"[i];
    return all;
  };
  EXPECT_EQ(states().substr(0, 4), "RLLL");
  game.Do("press buy\nwait 10");
  EXPECT_EQ(game.Message(), GetText(Texts::purchaseComplete));
  game.CloseMessage();
  EXPECT_EQ(states().substr(0, 4), "RCLL");
  game.Do("wait 5\npress officer\nwait 30\npress row_right\npress row_right\nwait 60");
  EXPECT_LT(UIManager::GetOpen<Lobby_BattlePass>()->rewards[2]->LocalPosition().x, -300);
  game.Do("key back\nwait 60\npress battle_pass\nexpect Lobby_BattlePass 3\nwait 5");
  EXPECT_EQ(UIManager::GetOpen<Lobby_BattlePass>()->rewards[2]->LocalPosition().x, 0);
  EXPECT_TRUE(UIManager::GetOpen<Lobby_BattlePass>()->select_Buttons[0].select_Pages->IsActive());
}

TEST(BattlePass, MarksNewRewardsAfterAPromotion) {
  OnlineGame game;
  game.EnterLobby("recruit");
  const auto isMarked = [] { return UIManager::GetUI<LobbyTopUI>(false)->passNoticeObj->IsActive(); };
  game.Do("press battle_pass\nexpect Lobby_BattlePass 3\nwait 10\npress BattlePassItem[0]/claim");
  game.Do("expect Popup_RewardResultMessageUI 3\nwait 30\npress Popup_RewardResultMessageUI/Button\nwait 5");
  EXPECT_FALSE(isMarked());
  game.servers.Tell("recruit", IncreaseClassNotice{10});
  game.Do("wait 10");
  EXPECT_TRUE(isMarked());
  EXPECT_EQ(UIManager::GetOpen<Lobby_BattlePass>()->myRankText->text, RankName(10));
}

TEST(BattlePass, UnlocksTheTierThatWasPaidFor) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press battle_pass\nexpect Lobby_BattlePass 3\nwait 10\npress officer\nwait 40\npress select_Pages/buy");
  game.Do("expect StoreWindow 3\npress StoreWindow/cancel\nwait 20");
  game.CloseMessage();
  game.servers.Change("veteran", [](servers::Account& account) { account.events.pass.bought = {2}; });
  game.servers.Tell("veteran", PlatformBattlePassBuyAck{BattlePassResult::Done});  // a late reply
  game.Do("wait 20");
  EXPECT_TRUE(BattlePass::OfPlayer().IsBought(2));
  EXPECT_FALSE(BattlePass::OfPlayer().IsBought(3));
}

TEST(BattlePass, ShowsBothRewardsIfTheFirstReplyIsLate) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press battle_pass\nexpect Lobby_BattlePass 3\nwait 10");
  game.servers.Break("game:dead");
  game.Do("press BattlePassItem[0]/claim\nwait 620");
  game.CloseMessage();
  game.Do("wait 5\npress BattlePassItem[2]/claim\nwait 30");
  game.EndFault("game:dead");
  game.Do("wait 60");
  for (size_t row : {0, 1})
    EXPECT_EQ(BattlePass::OfPlayer().battlePassInfo[row].rewards[0], BattlePassInfo::received) << row;
}

TEST(Season, CoinsBuyItems) {
  OnlineGame game({.date = "2026-12-24 12:00"});
  game.EnterLobby("recruit");
  EXPECT_TRUE(game.Until(Popup_ExchangeEvent::CanClaimToday)) << "marked on the home screen";
  UIManager::GetUI<LobbyTopUI>(false)->OnClick_WarHorseEvent();
  game.Do("expect Popup_ExchangeEvent 3\nwait 10");
  auto season = UIManager::GetOpen<Popup_ExchangeEvent>();
  EXPECT_EQ(Waiting(*season->content[0]), std::vector<int>{1});
  game.Do("press AttendanceItem[0]/receiveButton");
  game.Do("expect Popup_RewardResultMessageUI 3\nwait 40\npress Popup_RewardResultMessageUI/Button");
  EXPECT_EQ(Waiting(*season->content[0]), std::vector<int>());
  EXPECT_FALSE(Popup_ExchangeEvent::CanClaimToday());
  season->content[0]->Each<AttendanceItem>(
      [](AttendanceItem& day) { EXPECT_FALSE(day.receiveButton->interactable) << day.itemName; });

  game.Do("wait 5\npress exchange_page\nwait 5");
  const auto canBuy = [&](int price) {
    for (auto& offer : season->socksItem_Info)
      if (offer->socksBuyAmount == price) return bool(offer->socksBtns->interactable);
    return false;
  };
  EXPECT_TRUE(canBuy(10)) << "the day brought ten coins";
  EXPECT_FALSE(canBuy(25));
  game.Do("press EVENTEXCHANGEITEM_INFO[6]/exchange");
  game.Do("expect Popup_RewardResultMessageUI 3\nwait 40");
  EXPECT_TRUE(game.ShowsText("Supply Key"));
  game.Do("press Popup_RewardResultMessageUI/Button\nwait 5");
  const auto isMarked = [&](size_t offer) {
    return season->socksItem_Info.begin()[offer]->itemBuyComplete->IsActive();
  };
  EXPECT_FALSE(isMarked(6)) << "keys can be exchanged again";
  EXPECT_FALSE(canBuy(10));
  for (const auto& [item, offer] : {std::pair(301520, 0), {302512, 1}}) {
    game.servers.Tell("recruit", PlatformEventBuyItemCheckAck{{item}});
    game.Do("wait 5");
    EXPECT_TRUE(isMarked(size_t(offer)));
  }
  EXPECT_TRUE(isMarked(0)) << "the notice may name only the latest item";
  const std::pair<int, size_t> digits[] = {{0, 2}, {7, 2}, {42, 2}, {123, 3}, {-5, 2}, {1234567, 5}};
  for (auto [coins, count] : digits) {
    season->Exchange_Object_Info_ACK(coins);
    EXPECT_EQ(size_t(std::count_if(season->coinTextImg.begin(), season->coinTextImg.end(),
                                   [](auto& digit) { return digit->object().IsActive(); })),
              count)
        << coins;
  }
  game.Do("press Popup_ExchangeEvent/not_today\npress Popup_ExchangeEvent/close\nwait 5");
  EXPECT_EQ(Preferences::Int("EventPopupOpenCheck"), 1) << "the box is checked at first";
  EXPECT_EQ(Preferences::Int("EventPopupOpenData"), 20261224);
  game.ReturnToTitle();
  game.EnterLobby("recruit");
  game.Do("expect Popup_ExchangeEvent 5");
}

TEST(Season, ItemsAndPricesMatchTheServers) {
  OnlineGame game({.date = "2026-12-24 12:00"});
  game.EnterLobby("recruit");
  UIManager::GetUI<LobbyTopUI>(false)->OnClick_WarHorseEvent();
  game.Do("expect Popup_ExchangeEvent 3\nwait 10");
  for (auto& offer : UIManager::GetOpen<Popup_ExchangeEvent>()->socksItem_Info) {
    game.servers.Change("recruit", [&](auto& account) { account.purse.eventCoins = offer->socksBuyAmount; });
    Send(PlatformEventBuyItemReq{offer->itemID});
    game.Do("wait 10");
    game.servers.Change("recruit", [&](const auto& account) {
      EXPECT_EQ(account.purse.eventCoins, 0) << offer->title->text;
      EXPECT_EQ(account.mail.letters.back().message, offer->title->text);
    });
  }
}

TEST(Offers, AreDiscounted) {
  OnlineGame game({.date = "2026-12-24 12:00"});
  game.EnterLobby("recruit");
  UIManager::GetUI<LobbyTopUI>(false)->OnClick_Discount();
  game.Do("expect Popup_Event 3\nwait 10");
  const auto offers = UIManager::GetOpen<Popup_Event>();
  const int cash = UserInfo::User().cash, price = offers->itemIdList[0].prices[0];
  ASSERT_GT(cash, price);
  game.Do("press Popup_Event/buy[0]\nexpect Popup_Info 3\nwait 60\npress Popup_Info/buy");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::bought)));
  game.CloseMessage();
  game.Do("wait 10");
  EXPECT_EQ(UserInfo::User().cash, cash - price);
  EXPECT_TRUE(offers->itemPossesion[0]->IsActive());
}
TEST(Offers, GreetReturningPlayersUntilDismissedForTheDay) {
  OnlineGame game({.date = "2026-12-24 12:00"});
  Preferences::Delete("EventItemOpenCheck");
  const std::pair<bool, const char*> visits[] = {{false, ""}, {true, ""}, {true, "not_today"}, {false, ""}};
  for (auto& [isGreeted, alsoPressed] : visits) {
    game.EnterLobby("recruit");
    game.Do("wait 90");
    EXPECT_EQ(UIManager::IsOpen<Popup_Event>(), isGreeted);
    if (*alsoPressed) game.Do("press " + std::string(alsoPressed));
    if (isGreeted) game.Do("press Popup_Event/close\nwait 5");
    game.ReturnToTitle();
  }
  Preferences::Delete("EventItemOpenDate");
  game.EnterLobby("veteran");
  game.Do("wait 90");
  EXPECT_FALSE(UIManager::IsOpen<Popup_Event>()) << "the player owns them all";
}
TEST(Offers, WithASinglePriceAreForTheLongestDuration) {
  OnlineGame game;
  game.EnterLobby("recruit");
  UIManager::GetUI<LobbyTopUI>(false)->OnClick_Discount();
  game.Do("expect Popup_Event 3\nwait 10");
  game.servers.Tell(
      "recruit", PlatformDiscountItemListAck{
                     {{1036, 30, 2100, 1, 0}, {1035, 10, 1350, 2, 0}, {1035, 10, 4050, 2, 0}, {8014, 50, 3450, 3, 0}}});
  game.Do("wait 5");
  const auto& regular = UIManager::GetOpen<Popup_Event>()->itemPrice;
  EXPECT_EQ(regular[0]->text, "3,000");
  EXPECT_EQ(regular[1]->text, "1,500") << "both durations are on offer";
  game.Do("press Popup_Event/buy[0]\nexpect Popup_Info 3\nwait 60");
  EXPECT_TRUE(game.ShowsText("30 days"));
  game.Do("press Popup_Info/buy\nwait 5");
  EXPECT_NE(Console::Run("log").find("DISCOUNT_ITEM_BUY_REQ offer=310362"), std::string::npos);
}
TEST(Offers, ForTheSameItemAreGrouped) {
  const std::vector<Event_Item> groups = ByGroup({{1, 10, 100, 7, 0}, {2, 20, 200, 3, 1}, {1, 10, 300, 7, 1}});
  ASSERT_EQ(groups.size(), 2u);
  EXPECT_EQ(groups[0].prices, (std::vector<int>{100, 300}));
  EXPECT_EQ(groups[0].state, (std::vector<int>{0, 1}));
  EXPECT_EQ(groups[1].cid, 2);
}

TEST(Events, CanBeRetriedAfterARefusal) {
  OnlineGame game({.date = "2026-12-24 12:00"});
  game.EnterLobby("recruit");
  const std::string closeReward = "wait 40\npress Popup_RewardResultMessageUI/Button\nwait 5\n";
  const struct {
    const char* request;
    std::string open, press, after;
  } cases[] = {
      {"attendance_check", "press event\nexpect Lobby_EventPageUI 3", "press AttendanceItem[0]/receiveButton",
       "500 SP"},
      {"platform_coupon_use", closeReward + "press coupon\nwait 5\ntype couponInputField SALTYARD", "press use_coupon",
       GetText(Texts::couponAccepted)},
      {"platform_battlepass_buy", "press exitBtn\nwait 60\npress battle_pass\nexpect Lobby_BattlePass 3",
       "press Lobby_BattlePass/buy", GetText(Texts::purchaseComplete)},
      {"platform_battlepass_reward", "wait 1", "press BattlePassItem[1]/claim", "Supply Key x2"},
  };
  for (auto& [request, open, press, after] : cases) {
    game.Do(open + "\nwait 10");
    game.servers.Break(std::string(request) + ":refuse");
    game.Do(press);
    EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); })) << request;
    game.CloseMessage();
    game.EndFault(std::string(request) + ":refuse");
    game.Do("wait 10\n" + press);
    EXPECT_TRUE(game.ShowsText(after)) << request;
    if (!game.Message().empty()) game.CloseMessage();
    game.Do("wait 5");
  }
}
TEST(Events, RepeatingAnUnansweredRequestLeadsToNoRefusal) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press event\nexpect Lobby_EventPageUI 3\nwait 5\npress coupon\nwait 5\ntype couponInputField SALTYARD");
  game.servers.Break("game:dead");
  game.Do("press use_coupon\nwait 620");
  game.CloseMessage();
  game.Do("wait 5\npress use_coupon\nwait 30");
  game.EndFault("game:dead");
  game.Do("wait 60");
  EXPECT_EQ(game.Message(), GetText(Texts::couponAccepted));
}
TEST(Events, TakeCouponsAboveTheCalendarToo) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press event\nexpect Lobby_EventPageUI 3\nwait 5\npress use_attendance_code");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::unknownCoupon)));
  game.CloseMessage();
  game.Do("type attendance_code SALTYARD\npress use_attendance_code");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::couponAccepted)));
}
// Nobody could guess the codes.
TEST(Events, HaveAWebPageWithCouponCodes) {
  OnlineGame game;
  game.EnterLobby("recruit");
  World::FindComponent<Lobby_EventList>()->GoEventImage(3);
  game.Do("wait 60\npress Lobby_EventList/[\"COUPON\"]");
  EXPECT_EQ(Browser::LastAddress(), Settings::Text("event_page"));
  std::stringstream page;
  page << std::ifstream(CONTENT_FOLDER "/pages/events.html").rdbuf();
  game.Do("press event\nexpect Lobby_EventPageUI 3\nwait 5\npress coupon");
  for (const std::string code : {"SALTYARD", "LANTERNS"}) {
    EXPECT_NE(page.str().find(code), std::string::npos);
    game.Do("type couponInputField " + code + "\npress use_coupon");
    EXPECT_TRUE(game.ShowsText(GetText(Texts::couponAccepted))) << code;
    game.CloseMessage();
  }
}

TEST(Banners, CanBeSwiped) {
  OnlineGame game;
  game.EnterLobby("recruit");
  const auto swipe = [&](int from, int to) {
    game.Do(fmt::format("touch 1 down {} 390\nwait 2", from));
    for (int at : {(from + to) / 2, to}) game.Do(fmt::format("touch 1 move {} 390\nwait 2", at));
    game.Do(fmt::format("touch 1 up {} 390\nwait 40", to));
  };
  game.Do("wait 10");
  swipe(60, 240);  // the last one comes before the first
  game.Do("press Lobby_EventList/[\"COUPON\"]");
  swipe(240, 60);
  game.Do("press Lobby_EventList/[\"SEASONAL EVENT\"]\nexpect Popup_ExchangeEvent 3");
}

TEST(Attendance, ShowsAsManyDaysAsTheServerSends) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press event\nexpect Lobby_EventPageUI 3\nwait 5");
  for (int days : {60, 3, 0, 28}) {
    AttendanceInfoAck month{2, false, uint32_t(days), {}};
    for (int day = 1; day <= days; ++day) month.rewards.push_back({day, 0, 600000 + day % 28 + 1});
    game.servers.Tell("recruit", month);
    game.Do("wait 10");
    const auto& all = Page()->content[0]->Children();
    EXPECT_EQ(std::count_if(all.begin(), all.end(), [](Object* day) { return day->IsActive(); }), days);
    EXPECT_EQ(Page()->attendanceScroll->object().IsActive(), days > 28) << days;
  }
}

TEST(Events, GrantItemsThroughNotices) {
  OnlineGame game;
  game.EnterLobby("recruit");
  using Day = AttendanceRewardItemNotice;
  using Bonus = DailyMissionRewardItemNotice;
  const auto tell = [&](const auto& notice) { game.servers.Tell("recruit", notice); };
  tell(Day{Day::Item{77, "A0110", 30, 7}});
  tell(Bonus{Bonus::Item{78, "A0111", 30}});
  tell(Day{Day::WebItem{4, 1034, 7, 7}});
  for (int i = 0; i < 2; ++i) tell(Day{Day::WebItem{6, 4201, 15000, 0}});
  tell(Day{Day::WebItem{5, 4202, 7, 7}});
  for (int i = 0; i < 2; ++i) tell(Bonus{Bonus::WebItem{Bonus::WebItem::Piece{4204}}});
  game.Do("wait 5");
  auto& user = UserInfo::MutableUser();
  EXPECT_EQ(user.xq_item[77].duration, 10000);
  EXPECT_EQ(user.xq_item[78].duration, 0);
  EXPECT_EQ(user.xq_webitem[1034].item_timeleft, 7u);
  EXPECT_EQ(user.xq_webitem[4201].item_count, 2);
  EXPECT_FALSE(user.xq_webitem.Has(4202)) << "a type that isn't for the inventory";
  EXPECT_EQ(user.xq_webitem[4204].item_count, 2);
}
