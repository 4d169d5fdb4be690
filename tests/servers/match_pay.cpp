/*
 * Checks what a finished match does to an account: the pay, the kill and win counters, the wear of
 * weapons and the play time. Each test runs its own servers, starts a duel with BeginDuel, ends it
 * through EndMatch or by a player leaving, and then reads the account inside Servers::Change. The
 * client's report comes after the end, so the tests also cover a report that is late, repeated,
 * exaggerated or missing.
 */
#include <gtest/gtest.h>

#include "duel.h"
#include "messages/match.h"
#include "messages/match_rounds.h"
#include "servers/accounts/accounts.h"
#include "servers/app/servers.h"
#include "servers/rooms/room.h"

using namespace servers;

TEST(MatchPay, IsGrantedOncePerMatchAndLimitedByTheResults) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  auto money = [&] {
    int32_t salary = 0;
    servers.Change("ann", [&](const Account& account) { salary = account.user.salary; });
    return salary;
  };
  int32_t character = 0;
  servers.Change("ann", [&](const Account& account) { character = account.user.fg_usn; });
  // Ann claims 500 kills and far more points than a match without a kill can bring, so the limits
  // further down show that the servers pay by their own result.
  const SaveGamePointInDbReq claim{.character = character, .kills = 500, .sp = 1000000, .checkConstant = 1000000};
  const int32_t before = money();
  servers.Ask("ann", claim);
  EXPECT_EQ(money(), before) << "there was no match";

  BeginDuel(servers);
  servers.EndMatch(1);
  const auto wear = [&] {  // wear of her rifle
    int32_t left = 0;
    servers.Change("ann", [&](const Account& account) { left = account.FindItemOf("A0111")->duration; });
    return fullDurability - left;
  };
  EXPECT_EQ(wear(), 0);
  // The same claim now meets an ended match: it pays and wears the rifle, whereas the repeated
  // claim below must leave the salary as it is.
  servers.Ask("ann", claim);
  EXPECT_EQ(wear(), 1000) << "even though the client reported none";
  const int32_t after = money();
  EXPECT_GT(after, before);
  EXPECT_LE(after, before + 65) << "nobody was killed, and the match ended at once";
  servers.Ask("ann", claim);
  EXPECT_EQ(money(), after);
  servers.Change("ann", [](const Account& account) {
    EXPECT_EQ(account.characters.characters.at(0).kill, 0);
    EXPECT_EQ(account.characters.characters.at(0).win + account.characters.characters.at(0).lose, 1);
  });
  EXPECT_EQ(servers.Complaints().size(), 2u);
}

TEST(MatchPay, WeaponsAlsoWearOutIfThePlayerLeavesWithoutAReport) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  BeginDuel(servers);
  servers.Ask("bob", LeaveRoomReq{});
  servers.Change(
      "bob", [](const Account& account) { EXPECT_EQ(account.FindItemOf("A0111")->duration, fullDurability - 1000); });
}

// The datagram that ends the match for the player can arrive before the report, which takes another way.
TEST(MatchPay, WeaponsWearOutOnceIfTheReportIsLate) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  int32_t rifle = 0;
  // Wear adds up over both duels, so the rifle has lost 1000 after the first and 2000 after the
  // second. Counting the exit and the report separately would already show 2000 after the first.
  for (const int32_t wear : {1000, 2000}) {
    BeginDuel(servers);
    servers.Change("bob", [&](const Account& account) { rifle = account.FindItemOf("A0111")->iasn; });
    servers.Advance(1);
    servers.SendInMatch("bob", ExitDuringPlayReq{servers.FindRoom(1)->state.members.at(1).id});
    servers.Ask("bob", SaveEquipDurationInDbReq{{{rifle, 1000}}});
    for (const char* name : {"ann", "bob"}) servers.Ask(name, ExitGameReq{});
    servers.Change("bob", [&](const Account& account) {
      EXPECT_EQ(account.FindItemOf("A0111")->duration, fullDurability - wear);
    });
  }
}

TEST(MatchPay, CountsPlayTimeForDailyMissions) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  servers.Advance(7200);  // the servers' uptime must not count
  BeginDuel(servers);     // lasts five seconds
  servers.EndMatch(1);
  // Including the time before the duel would give about 7205 instead of 5.
  servers.Change("ann", [](const Account& account) { EXPECT_NEAR(account.events.missions.seconds, 5, 1); });
}

TEST(MatchPay, NobodyWinsAFreeForAllWithoutAKill) {  // as the result screen says
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  BeginDuel(servers);
  servers.EndMatch(1);
  servers.Change("ann", [](const Account& account) {
    // ASSERT_TRUE leaves the lambda when there is no result, which keeps the next line from
    // reading an empty one.
    ASSERT_TRUE(account.unclaimedResult);
    EXPECT_FALSE(account.unclaimedResult->hasWon);
  });
}

TEST(MatchPay, TheLastRemainingTeamWins) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  BeginDuel(servers, EGameModeType::MODETYPE_TEAM);
  servers.Ask("bob", LeaveRoomReq{});
  servers.Change("ann", [](const Account& account) {
    ASSERT_TRUE(account.unclaimedResult);
    EXPECT_TRUE(account.unclaimedResult->hasWon);
  });
}
