#include <gtest/gtest.h>

#include <set>

#include "duel.h"
#include "messages/battle_pass.h"
#include "messages/channels.h"
#include "messages/events.h"
#include "messages/find.h"
#include "messages/inventory.h"
#include "messages/lobby.h"
#include "messages/mail.h"
#include "messages/match.h"
#include "messages/match_rounds.h"
#include "messages/offers.h"
#include "recording_player.h"
#include "servers/app/servers.h"
#include "servers/events/missions.h"
#include "servers/rooms/room.h"
#include "servers/shop/packages.h"
#include "servers/sign_in/account_data.h"
#include "sign_in.h"
#include "tests/arms.h"

using namespace servers;

namespace {

Options InDecember() {
  Options options = Options::ForTests(CONTENT_FOLDER);
  options.date = "2026-12-01 09:00";
  return options;
}

// The test decides when a day passes.
struct Events : testing::Test, ServerWithPlayer {
  Events() : ServerWithPlayer(InDecember()) {}
  ~Events() override { EXPECT_EQ(shared.journal.Complaints(), std::vector<std::string>()); }

  void NextDay() { shared.clock.Skip(secondsPerDay); }
  void Play(int32_t minutes, int32_t kills, int32_t headshots) {
    CountMatch(*player, {minutes * 60, kills, headshots, true});
  }
  std::vector<XQ_MAILBOX> Mail() { return Ask<PlatformMailInfoAck>(PlatformMailInfoReq{}).mails; }
  bool TakeOut(const XQ_MAILBOX& mail) {
    return Ask<PlatformMailReciveAck>(PlatformMailReciveReq{mail.item_id, mail.item_count, mail.seq}).result ==
           PlatformMailReciveAck::Received;
  }
  bool Attend() {
    const auto month = Ask<AttendanceInfoAck>(AttendanceInfoReq{});
    return Ask<AttendanceCheckAck>(AttendanceCheckReq{month.attendCount + 1, 202612}).result ==
           AttendanceCheckAck::Received;
  }
  bool Claim(int32_t mission) {
    return Ask<PlatformIngameMissionRewardAck>(PlatformIngameMissionRewardReq{mission}).result ==
           PlatformIngameMissionRewardAck::Received;
  }
  bool ClaimStep(int32_t rank, int32_t slot) {
    return Ask<PlatformBattlePassRewardAck>(PlatformBattlePassRewardReq{rank, slot}).result == BattlePassResult::Done;
  }
};

}  // namespace

TEST_F(Events, AMonthGrantsEveryPromisedRewardOnce) {
  account.user.rank = 0;
  std::vector<std::string> promised;
  for (int day = 0; day < 30; ++day) {
    const bool isNew = day < int(shared.prizes.attendance.size());
    EXPECT_EQ(Attend(), isNew) << day;
    EXPECT_FALSE(Attend()) << day;
    if (isNew) promised.push_back(shared.prizes.attendance[size_t(day)].name);

    EXPECT_FALSE(Claim(1)) << "yesterday's matches don't count";
    for (int match = 0; match < 10; ++match) Play(2, 10, 1);
    for (int32_t mission = 1; mission <= 8; ++mission) {
      EXPECT_TRUE(Claim(mission)) << day << " " << mission;
      EXPECT_FALSE(Claim(mission)) << day << " " << mission;
      promised.push_back(shared.prizes.missions[size_t(mission - 1)].name);
    }
    for (const auto result : {DailyMissionRewardAck::Received, DailyMissionRewardAck::Refused})
      EXPECT_EQ(Ask<DailyMissionRewardAck>(DailyMissionRewardReq{shared.clock.Today()}).result, result);
    promised.push_back(shared.prizes.missions.back().name);

    if (day == 2) EXPECT_EQ(Ask<PlatformBattlePassBuyAck>(PlatformBattlePassBuyReq{1}).result, BattlePassResult::Done);
    if (day == 9) account.user.rank = 5;
    for (const PassStep& step : shared.prizes.pass)
      for (int32_t slot = 0; slot < 5; ++slot)
        if (ClaimStep(step.rank, slot)) promised.push_back(step.rewards.at(size_t(slot)).name);

    if (day % 7 == 6)
      for (const XQ_MAILBOX& mail : Mail()) {
        EXPECT_TRUE(TakeOut(mail)) << mail.message;
        EXPECT_FALSE(TakeOut(mail)) << mail.message;
      }
    NextDay();
  }
  for (const XQ_MAILBOX& mail : Mail()) EXPECT_TRUE(TakeOut(mail));
  EXPECT_TRUE(Mail().empty());

  promised.push_back("Supply Key x100");           // for 3000 kills
  Account& twin = shared.accounts.ByName("twin");  // is given the same directly
  for (const std::string& gift : promised) Give(shared, twin, *shared.goods.FindGift(gift));
  for (Currency money : {Currency::Sp, Currency::Cash, Currency::SupplyKey, Currency::SilverCoin, Currency::GoldCoin})
    EXPECT_EQ(Has(account, money), Has(twin, money)) << int(money);
  const auto things = [](const Account& of) {
    std::set<std::string> all;
    for (const XQ_ITEM& item : of.items.items) all.insert(item.itemcode);
    for (const XQ_WEBITEM_DATA& item : of.webItems.items)
      all.insert(std::to_string(item.item_code) +
                 (item.item_timeleft >= permanentDays ? " x" + std::to_string(item.item_count) : ""));
    return all;
  };
  EXPECT_EQ(things(account), things(twin));
  EXPECT_GT(promised.size(), 28u + 30 * 9);
}

TEST_F(Events, AttendanceRestartsEachMonth) {
  for (int day = 0; day < 31; ++day, NextDay()) Attend();
  const auto january = Ask<AttendanceInfoAck>(AttendanceInfoReq{});
  EXPECT_EQ(january.attendCount, 0);
  EXPECT_FALSE(january.attend_today);
  EXPECT_EQ(Ask<AttendanceCheckAck>(AttendanceCheckReq{29, 202612}).result, AttendanceCheckAck::Refused)
      << "a page that was open over midnight";
}

TEST_F(Events, ThePassGrantsRewardsByRankAndTier) {
  account.user.rank = 4;
  EXPECT_TRUE(ClaimStep(4, 0));
  EXPECT_TRUE(ClaimStep(4, 3)) << "free as well";
  EXPECT_FALSE(ClaimStep(4, 1)) << "requires the pass";
  EXPECT_FALSE(ClaimStep(5, 0)) << "requires a higher rank";
  EXPECT_FALSE(ClaimStep(4, 7));
  EXPECT_FALSE(ClaimStep(3, 0)) << "no such step";
  Ask<PlatformBattlePassBuyAck>(PlatformBattlePassBuyReq{1});
  EXPECT_TRUE(ClaimStep(4, 1));
  const auto state = Ask<PlatformBattlePassInfoAck>(PlatformBattlePassInfoReq{});
  EXPECT_EQ(state.rows.size(), 19u);
  EXPECT_EQ(state.rows.at(3).rewards, (std::array<int32_t, 5>{1, 1, 0, 1, 0}));
}

TEST_F(Events, SeasonCoinsBuyItemsOnceAndSuppliesRepeatedly) {
  for (int day = 0; day < 13; ++day, NextDay()) {
    const auto result = Ask<PlatformEventAttendenceRewardAck>(PlatformEventAttendenceRewardReq{}).result;
    EXPECT_EQ(result == PlatformEventAttendenceRewardAck::Received, day < 12) << day;
  }
  EXPECT_EQ(Ask<PlatformEventCoinInfoAck>(PlatformEventCoinInfoReq{}).coins, 120);
  const auto buy = [this](int32_t item) {
    return Ask<PlatformEventBuyItemAck>(PlatformEventBuyItemReq{item}).result == PlatformEventBuyItemAck::Bought;
  };
  EXPECT_TRUE(buy(320082));
  EXPECT_FALSE(buy(320082)) << "again";
  EXPECT_FALSE(buy(301520)) << "too expensive";
  EXPECT_FALSE(buy(301800)) << "not for coins";
  EXPECT_TRUE(buy(302512));
  EXPECT_EQ(Mail().at(0).message, "Coconut Grenade (30 Days)") << "an item that no table of the mailbox has";
  EXPECT_EQ(Has(account, Currency::EventCoin), 0);

  const auto owned = [this] {
    Ask<PlatformEventCoinInfoAck>(PlatformEventCoinInfoReq{});
    return player->Last<PlatformEventBuyItemCheckAck>().items;
  };
  EXPECT_EQ(owned(), (std::vector{302512, 320082}));
  const int32_t tern = Give(shared, account, shared.goods.FindGift("Painted Tern").value()).serial;
  account.purse.eventCoins = 150;
  EXPECT_EQ(owned(), (std::vector{301520, 302512, 320082}));
  EXPECT_FALSE(buy(301520)) << "bought elsewhere";
  Ask<RecycleWeaponAck>(RecycleWeaponReq{tern});
  EXPECT_EQ(owned(), (std::vector{302512, 320082}));
  EXPECT_TRUE(buy(301520));

  for (const XQ_MAILBOX& mail : Mail()) EXPECT_TRUE(TakeOut(mail));
  shared.clock.Skip(100 * secondsPerDay);
  RemoveExpiredRentals(shared, account);
  EXPECT_EQ(owned(), std::vector{301520}) << "the others were rented";

  constexpr int32_t crate = 342010, key = 342040;
  account.purse.eventCoins = 2 * (25 + 10);
  for (int32_t item : {crate, key, crate, key}) EXPECT_TRUE(buy(item)) << item;
  EXPECT_EQ(owned(), std::vector{301520});
}

TEST_F(Events, RentedGunsCanStillBeBoughtAtADiscount) {
  const auto owned = [this] {
    std::vector<int32_t> all;
    for (const DiscountItem& one : Ask<PlatformDiscountItemListAck>(PlatformDiscountItemListReq{}).items)
      all.push_back(one.owned);
    return all;
  };
  const auto give = [this](uint32_t days) {
    for (const auto& [id, offer] : shared.goods.offers)
      if (offer.discount > 0) Give(shared, account, {.kind = Gift::Item, .code = offer.gift.code, .days = days});
  };
  give(30);
  EXPECT_EQ(owned(), (std::vector{0, 0, 0}));
  give(permanentDays);
  EXPECT_EQ(owned(), (std::vector{1, 1, 1}));
}

TEST_F(Events, CouponsWorkOnce) {
  using enum PlatformCouponUseAck::Result;
  const std::pair<const char*, PlatformCouponUseAck::Result> cases[] = {
      {"saltyard ", Accepted}, {"SALTYARD", Used}, {"FIRSTCATCH", Expired}, {"HERRING", Unknown}, {"", Unknown}};
  for (auto& [code, result] : cases)
    EXPECT_EQ(Ask<PlatformCouponUseAck>(PlatformCouponUseReq{code}).result, result) << code;
  EXPECT_EQ(Mail().size(), 1u);
}

TEST_F(Events, TheTutorialIsRewardedOnce) {
  for (int i = 0; i < 2; ++i) Ask<PlatformTutorialRewardAck>(PlatformTutorialRewardReq{});
  EXPECT_EQ(Mail().size(), 3u);
}

TEST_F(Events, PackageMailAlsoReachesPlayersOnlineAtMidnight) {
  BeginPackage(shared, account, 4301);
  EXPECT_EQ(Mail().size(), 1u);
  NextDay();
  EXPECT_EQ(Ask<PlatformMailCheckAck>(PlatformMailCheckReq{}).unread, 2);
}

TEST_F(Events, MailExpiresAfterAMonth) {
  Attend();
  shared.clock.Skip(30 * secondsPerDay - 1);
  EXPECT_EQ(Ask<PlatformMailCheckAck>(PlatformMailCheckReq{}).unread, 1);
  shared.clock.Skip(1);
  EXPECT_EQ(Ask<PlatformMailCheckAck>(PlatformMailCheckReq{}).unread, 0);
}

TEST_F(Events, UnclaimedRewardsArriveByMailTheNextDay) {
  const auto prizes = [&] {
    std::vector<std::string> names;
    for (const XQ_MAILBOX& mail : Mail()) names.push_back(mail.message);
    std::sort(names.begin(), names.end());
    return names;
  };
  const auto promised = [&](std::vector<size_t> which) {
    std::vector<std::string> names;
    for (size_t i : which) names.push_back(shared.prizes.missions[i].name);
    std::sort(names.begin(), names.end());
    return names;
  };
  Play(20, 20, 0);  // missions 1, 2 and 5
  EXPECT_TRUE(Claim(1));
  EXPECT_EQ(prizes(), promised({0}));
  NextDay();
  SendAccountData(*player);
  EXPECT_EQ(prizes(), promised({0, 1, 4}));
  SendAccountData(*player);
  EXPECT_FALSE(Claim(2));
  EXPECT_EQ(prizes(), promised({0, 1, 4})) << "once";
  Play(20, 100, 6);
  NextDay();
  Play(1, 0, 0);  // over midnight, without a new sign-in
  EXPECT_EQ(prizes(), promised({0, 1, 4, 0, 1, 2, 3, 4, 5, 6, 7, 8}));
}

TEST(DailyMissions, CountPlayedMatches) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  const auto record = [&](const std::string& who) {
    servers.TakeReceived(who);
    servers.Ask(who, PlatformCheckIngameMissionRecordInfoReq{});
    return Unpack<PlatformCheckIngameMissionRecordInfoNotice>(servers.TakeReceived(who).back().payload);
  };
  Arm(servers, "ann", "A0210");  // a Longshore
  BeginDuel(servers);
  const auto idOf = [&](const std::string& name) {
    return FindBy(servers.FindRoom(1)->state.members, &XQ_GAMEROOM_USERINFO::nickname, name)->id;
  };
  const uint16_t ann = idOf("ann"), bob = idOf("bob");
  for (int second = 0; second < 120 && servers.FindRoom(1)->status == Room_Info::Playing; ++second) {
    servers.SendInMatch("ann", FireReq{ann, "Longshore", {{.victim = bob, .damage = 100, .head = second < 20}}});
    servers.Advance(1);
  }
  const auto hers = record("ann"), his = record("bob");
  EXPECT_EQ(hers.matches, 1);
  EXPECT_EQ(hers.kills, 10);
  EXPECT_GT(hers.headshots, 0);
  EXPECT_LT(hers.headshots, 10);
  EXPECT_EQ(hers.minutes, his.minutes);
  EXPECT_GE(his.minutes, 0);
  EXPECT_EQ(his.kills, 0);
  servers.Ask("ann", ExitGameReq{});
  EXPECT_EQ(record("ann").kills, 10) << "not counted twice";
}
