/*
 * Sends requests that the servers should refuse, repeat harmlessly or survive, and compares the
 * stored data before and after. The Cheater tests talk to the server object directly and compare
 * the complete data as text. The later tests use real client connections, first to claim the same
 * rewards from two clients at once, then to send random messages to servers with bots. A fixed
 * seed makes the random choices repeatable.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

#include "messages/battle_pass.h"
#include "messages/bills.h"
#include "messages/capsules.h"
#include "messages/catalogue.h"
#include "messages/events.h"
#include "messages/inventory.h"
#include "messages/lobby.h"
#include "messages/mail.h"
#include "messages/match_start.h"
#include "messages/offers.h"
#include "messages/shop.h"
#include "messages/sign_in.h"
#include "messages/supply_box.h"
#include "recording_player.h"
#include "servers/accounts/accounts.h"
#include "servers/base/json_text.h"
#include "sign_in.h"

using namespace servers;

namespace {

// A new member of the veteran's clan who tries to get what belongs to others.
struct Cheater : testing::Test, ServerWithPlayer {
  // Sets up things worth taking: a clan with a pending request from cid, and letters that belong
  // to the veteran. The requests at the end store their data for the day now; otherwise that would
  // look like a gain in the first comparison that touches it. The reference to the veteran is
  // declared further down but is already bound when this body runs.
  Cheater() {
    account.user.nick = "Cheater";
    account.clan = {"Dockers", "Dockers", GradeInClan::GRADE_REGULAR};
    Account& cid = shared.accounts.ByName("cid");
    cid.user.nick = "cid";
    cid.clanData.requests = {{"Dockers", 20261224}};
    for (int letter = 0; letter < 3; ++letter) PostPrize(shared, veteran, Letter::GameTeam, {0, "500 SP"});
    Ask<PlatformCheckIngameMissionRecordInfoNotice>(
        PlatformCheckIngameMissionRecordInfoReq{});  // starts the record of the day
    Ask<AttendanceInfoAck>(AttendanceInfoReq{});
    Ask<SupplyBoxItemAck>(SupplyBoxItemReq{});
  }
  // Writes each account and the shared data as one text, so a comparison also notices changes in
  // places that a test doesn't think of.
  std::string AllData() {
    std::string all;
    const auto write = [&](const std::string& name, auto& part) { all += "\n" + name + " " + ToJson(part); };
    for (const Person* one : shared.accounts.All()) {
      all += "\n-- " + one->name;
      shared.accounts.Touch(*one).Parts(write);
    }
    shared.Parts(write);
    return all;
  }

  Account& veteran = shared.accounts.ByName("veteran");
};

}  // namespace

TEST_F(Cheater, GainsNothingAndHarmsNobody) {
  const int32_t foreign = veteran.items.items.at(0).iasn + 5;  // not a serial of the cheater
  // Takes the first offer that is sold for real money. The goods must contain one, because the
  // result is used without a check.
  const int32_t realMoney = std::find_if(shared.goods.offers.begin(), shared.goods.offers.end(), [](auto& one) {
                              return one.second.currency == Currency::RealMoney;
                            })->first;
  // Packing turns the different request types into one type that fits in a table. The text beside
  // each packet says in a failure what the cheater wanted.
  const std::pair<const char*, Packet> requests[] = {
      {"somebody else's letter", Pack(PlatformMailReciveReq{0, 1, veteran.mail.last})},
      {"no letter", Pack(PlatformMailReciveReq{0, INT32_MAX, INT32_MIN})},
      {"goods for real money", Pack(BuyDirectUseCashItemReq{realMoney})},
      {"SP for real money", Pack(PlatformBuyDirectMoneyReq{realMoney})},
      {"weapons as coins", Pack(BuyCoinReq{5, 301500})},
      {"coins without cash", Pack(BuyCoinReq{6, 243000})},
      {"yesterday's discount", Pack(PlatformDiscountItemBuyReq{realMoney})},
      {"nothing at all", Pack(BuyArmsReq{-1})},
      {"a capsule without a coin", Pack(UseCapsuleCoinReq{true, 1})},
      {"a capsule of no machine", Pack(ShakeCapsuleReq{false, 65535})},
      {"the supply box without keys", Pack(SupplyBoxUseReq{})},
      {"another supply box", Pack(SupplyBoxRefreshReq{})},
      {"a rank that isn't reached", Pack(PlatformBattlePassRewardReq{40, 0})},
      {"a reward before the first", Pack(PlatformBattlePassRewardReq{0, -1})},
      {"a pass that costs money", Pack(PlatformBattlePassBuyReq{2})},
      {"a mission that isn't done", Pack(PlatformIngameMissionRewardReq{1})},
      {"a mission that isn't there", Pack(PlatformIngameMissionRewardReq{-1})},
      {"all missions", Pack(DailyMissionRewardReq{shared.clock.Today()})},
      {"tomorrow's attendance", Pack(AttendanceCheckReq{2, 202612})},
      {"an event item without coins", Pack(PlatformEventBuyItemReq{320082})},
      {"a forged receipt", Pack(PlatformGoogleBillCheckReq{.data = R"({"orderId":"1"})"})},
      {"a match that wasn't played", Pack(SaveGamePointInDbReq{.kills = 99, .sp = 9999, .checkConstant = 9999})},
      {"the price of somebody else's weapon", Pack(SellItemReq{foreign})},
      {"the parts of somebody else's weapon", Pack(RecycleWeaponReq{foreign})},
      {"an item that isn't owned", Pack(SetItemAttributeReq{4202, ""})},
      {"the end of the clan", Pack(ClanCloseReq{})},
      {"the clan's notice", Pack(ClanTopicEditReq{"mine"})},
      {"who may join", Pack(ClanUpdateBaseInfoReq{4, ClanJoinKind::Open})},
      {"the master's place", Pack(ClanChangeMemberGradeReq{.page = 1, .grade = 5, .nickname = "Cheater"})},
      {"the master's end",
       Pack(ClanChangeMemberGradeReq{.page = 1, .grade = uint16_t(GradeInClan::GRADE_MAX), .nickname = "Veteran"})},
      {"a friend in the clan", Pack(ClanJoinAcceptReq{.nickname = "cid"})},
      {"an invitation to the clan", Pack(PlatformClanInviteReq{"cid"})},
  };
  for (const auto& [wish, packet] : requests) {
    // Taken anew for each request, so one that does change something is reported once and doesn't
    // make the following ones fail.
    const std::string before = AllData();
    server.AskPacket(*player, packet);
    EXPECT_EQ(AllData(), before) << wish;
  }
}

TEST_F(Cheater, LosesTheRemainingDaysOfRecycledItems) {
  // The same item for 30 and for 7 days. If recycling left the remaining time behind, the second
  // gift could be added to it and give 37 days instead of 7.
  const Gift month{.kind = Gift::Item, .code = "A0150", .days = 30},
      week{.kind = Gift::Item, .code = "A0150", .days = 7};
  const int32_t serial = Give(*player, month).serial;
  EXPECT_EQ(Ask<RecycleWeaponAck>(RecycleWeaponReq{serial}).result, 0);
  EXPECT_EQ(Give(*player, week).timeleft, 7u);
}

// The player signs in again while the first client claims the same rewards.
TEST(TwoClients, GetEachRewardOnlyOnce) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  for (int i = 0; i < 5; ++i) {
    // The second client signs in to the same account while the first is still connected, so their
    // claims can overlap.
    RawClient first = InLobby(servers, "ann"), second = ConnectToGame(servers, "ann");
    for (RawClient* client : {&first, &second})
      for (int again = 0; again < 3; ++again) {
        client->Send(AttendanceCheckReq{1, 202612});
        client->Send(PlatformTutorialRewardReq{});
        client->Send(PlatformCouponUseReq{"SALTYARD"});
      }
    Settle(servers);
  }
  // Five rounds with two clients and three repetitions send each claim 30 times, yet only five
  // letters may exist in the end.
  servers.Change("ann", [](const Account& account) { EXPECT_EQ(account.mail.letters.size(), 5u); });
}

// A random payload of numbers and names that mean something to the servers, and of others that no client sends.
std::vector<uint8_t> RandomPayload(std::minstd_rand& random) {
  // Built anew for each call, as some entries are random themselves. The number of calls to the
  // generator is part of what a seed reproduces, so a change here gives other messages for the
  // same seed.
  const int64_t numbers[] = {0,
                             1,
                             2,
                             3,
                             5,
                             -1,
                             int64_t(1001 + random() % 20),
                             int64_t(random() % 60),
                             65535,
                             1029,
                             1031,
                             4201,
                             4202,
                             4301,
                             4624,
                             INT32_MAX,
                             INT32_MIN,
                             INT64_MIN,
                             8011,
                             300102,
                             310341,
                             342040,
                             380110,
                             357470,
                             int64_t(random())};
  const std::string texts[] = {"",
                               "Veteran",
                               "Recruit",
                               "ann1",
                               "bob",
                               "Mali",
                               "Dockers",
                               "Come in",
                               "$0",
                               "1234",
                               "SALTYARD",
                               "Text " + std::to_string(random() % 9),
                               "'\";--\\\x01\n\xff",
                               std::string(10000, 'x')};
  std::vector<uint8_t> payload;
  // Joins up to four pieces; with none, the payload is empty.
  for (auto pieces = random() % 5; pieces; --pieces) {
    const std::string& text = texts[random() % std::size(texts)];
    const int64_t number = numbers[random() % std::size(numbers)];
    const auto* bytes = reinterpret_cast<const uint8_t*>(&number);
    // One piece in three is a text with its closing zero byte. The others are the first 1, 2, 4 or
    // 8 bytes of a number, so on a little-endian machine 1029 cut to one byte becomes 5.
    if (random() % 3 == 0) payload.insert(payload.end(), text.c_str(), text.c_str() + text.size() + 1);
    else payload.insert(payload.end(), bytes, bytes + (1 << random() % 4));
  }
  return payload;
}

// Whatever clients send, the servers keep running, no balance becomes negative, and uninvolved players keep everything.
// FUZZ_ROUNDS=1000 runs more rounds, FUZZ_FROM sets the seed.
TEST(RandomRequests, CannotBreakTheServers) {
  // Reads a whole number from the environment. A value that isn't a number counts as 0, which for
  // FUZZ_ROUNDS means no rounds.
  const auto fromEnvironment = [](const char* name, int fallback) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : fallback;
  };
  Options options = Options::ForTests(CONTENT_FOLDER);
  options.bots = true;
  Servers servers(options);
  std::minstd_rand random(uint32_t(fromEnvironment("FUZZ_FROM", 7)));
  std::vector<uint16_t> ids = KnownMessages();
  // Drops the messages whose names start with XQ_ but don't end in _REQ. Names without that prefix
  // stay, whatever their ending.
  std::erase_if(ids, [](uint16_t id) { return !NameOf(id).ends_with("_REQ") && NameOf(id).starts_with("XQ_"); });
  RawClient bob = InLobby(servers, "bob");
  std::string before;
  // Bob sends nothing during the rounds, but the random texts contain his name, so requests can
  // refer to him. His nickname is set before the snapshot, so that it is part of what must not
  // change.
  servers.Change("bob", [&](Account& account) {
    account.user.nick = "bob";
    before = ToJson(account.items) + ToJson(account.webItems) + ToJson(account.purse) + ToJson(account.user);
  });
  for (int round = 0; round < fromEnvironment("FUZZ_ROUNDS", 20); ++round) {
    std::vector<RawClient> clients;
    // The name ann1 appears twice, so two clients share an account and the second sign-in happens
    // in each round.
    for (const char* name : {"ann1", "ann2", "recruit", "veteran", "ann1"}) clients.push_back(InLobby(servers, name));
    for (int i = 0; i < 400; ++i) {
      Packet packet{ids[random() % ids.size()], RandomPayload(random)};
      // Leaves each 16th payload as raw random bytes, which is 25 of the 400 in a round.
      if (i % 16) packet.payload = Rewrite(packet);  // mostly well-formed, so that it gets further
      clients[random() % clients.size()].SendBytes(ToTcpFrame(packet));
      // Moves the clock by eight seconds a round, so that bots and timed events run between the
      // requests.
      if (i % 50 == 0) servers.Advance(1);
    }
    Settle(servers);
    for (const char* name : {"ann1", "ann2", "recruit", "veteran"})
      servers.Change(name, [&](const Account& account) {
        // The smallest of the seven balances is enough: if it isn't negative, none of them is. The
        // type is given because the balances needn't share one.
        const int64_t least = std::min<int64_t>({account.user.salary, account.user.cash, account.purse.supplyKeys,
                                                 account.purse.supplyCoins, account.purse.silverCoins,
                                                 account.purse.goldCoins, account.purse.eventCoins});
        EXPECT_GE(least, 0) << name << " in round " << round;
        EXPECT_LE(account.user.nick.size(), 12u);
      });
  }
  servers.Change("bob", [&](Account& account) {
    EXPECT_EQ(ToJson(account.items) + ToJson(account.webItems) + ToJson(account.purse) + ToJson(account.user), before);
  });
  // The connection from before the first round must still get a useful answer.
  EXPECT_TRUE(bob.Ask<ChannelListAck>(ChannelListReq{}).channels.size());
  // Complaints as such are expected with random input. Only those that report a failure count
  // against the servers.
  for (const std::string& complaint : servers.Complaints())
    EXPECT_EQ(complaint.find(" fails: "), complaint.npos) << complaint;
}
