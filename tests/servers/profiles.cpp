/*
 * Checks what players see of each other: match statistics, rankings, emblems and titles, also
 * those of bots. The fixture plays no real matches; Play puts a result into bob's account and lets
 * him report it, which feeds the statistics, points and badges that the tests then request. Bob's
 * replies are collected by the servers object, while vet is a real connection that looks at his
 * profile from outside.
 */
#include "messages/profile.h"

#include <gtest/gtest.h>

#include <map>

#include "messages/account.h"
#include "messages/lobby.h"
#include "messages/match_start.h"
#include "servers/accounts/accounts.h"
#include "sign_in.h"

using namespace servers;

namespace {
struct Profiles : testing::Test {
  Servers servers{Options::ForTests(CONTENT_FOLDER)};
  RawClient vet = InLobby(servers, "veteran");

  template <class Notice, class Request>
  std::vector<Notice> RepliesTo(const Request& request) {  // replies to bob
    // Discards what bob received earlier, so that only replies to this request are returned.
    servers.TakeReceived("bob");
    servers.Ask("bob", request);
    std::vector<Notice> replies;
    for (const Packet& packet : servers.TakeReceived("bob"))
      if (packet.id == Notice::id) replies.push_back(Unpack<Notice>(packet.payload));
    return replies;
  }
  void Play(int matches) {  // each won, with ten kills
    // The report must name the current character, and ChangeCharacter replaces it between matches,
    // so the number is requested anew on each call.
    const int32_t character = RepliesTo<UserDataInDbNotice>(GetDbDataReq{"bob", PlatformType::VARNID}).at(0).fg_usn;
    for (int i = 0; i < matches; ++i) {
      // Stands in for the end of a match. The report that follows adds what the result lacks, such
      // as assists and hits.
      servers.Change("bob", [](Account& account) { account.unclaimedResult = {true, 10, 5, 2, {500, 500}}; });
      servers.Ask("bob", SaveGamePointInDbReq{.character = character,
                                              .check = 1000,
                                              .assists = 3,
                                              .checkConstant = 1500,
                                              .hits = 40,
                                              .rounds = 1,
                                              .hitsOnHeadAndBody = 30});
    }
  }
  // The earlier character stays in the account, which lets the tests check that profiles and
  // rankings cover more than the current one.
  void ChangeCharacter() {
    servers.Change("bob", [](Account& account) { account.user.fg_usn = account.AddCharacter(2).ig_usn; });
  }
  // Requests the emblem state once per visit and collects what is awarded, in order. Emblem 1
  // gives 1 and title 1 gives -1, so one list can hold both.
  std::vector<int32_t> EarnedBadges(int visits) {  // emblems, and titles as negative numbers
    std::vector<int32_t> got;
    while (visits--) {
      servers.TakeReceived("bob");
      servers.Ask("bob", EmblemStateReq{});
      for (const Packet& packet : servers.TakeReceived("bob")) {
        if (packet.id == EmblemAcquireNotice::id) got.push_back(Unpack<EmblemAcquireNotice>(packet.payload).emblem);
        if (packet.id == TitleAcquireNotice::id) got.push_back(-Unpack<TitleAcquireNotice>(packet.payload).title);
      }
    }
    return got;
  }
  void SetUp() override { servers.Ask("bob", EmblemStateReq{}); }
};
}  // namespace

TEST_F(Profiles, ShowMatchStatistics) {
  Play(2);
  ChangeCharacter();
  Play(1);
  // The card sums three matches over two characters: 3 times 10 kills, 40 hits and 30 hits on head
  // and body make 30, 120 and 90.
  const auto card = vet.Ask<UserProfileInfoNotice>(UserProfileReq{"bob"});
  EXPECT_EQ(card.win, 3);
  EXPECT_EQ(card.kill, 30);
  EXPECT_EQ(card.hit, 120u);
  EXPECT_EQ(card.headchest_hit, 90u);
  EXPECT_EQ(card.headshot_kill, 6u);
  EXPECT_EQ(vet.Ask<UserProfileInfoNotice>(UserProfileReq{"$0"}).nickname, "") << "a player without a nickname";
  EXPECT_EQ(vet.Ask<UserProfileCheckAck>(UserProfileCheckReq{"nobody"}).result, UserProfileCheckAck::Nobody);
}

TEST_F(Profiles, ShowTheRanking) {
  const auto unranked = RepliesTo<PlatformMyRankingListAck>(PlatformMyRankingListReq{}).at(0).points;
  EXPECT_EQ(unranked.ranking, 0) << "no matches yet";
  EXPECT_EQ(unranked.point, 3300) << "the initial points";
  Play(1);
  ChangeCharacter();
  servers.Advance(5);
  // The match adds 500 points to the initial 3300, and the change of character must not lose them.
  const auto own = RepliesTo<PlatformMyRankingListAck>(PlatformMyRankingListReq{}).at(0).points;
  EXPECT_EQ(own.ranking, 2);
  EXPECT_EQ(own.point, 3800) << "including the initial points";
  const auto best = RepliesTo<PlatformRankingListAck>(PlatformRankingListReq{}).at(0).points;
  ASSERT_EQ(best.size(), 2u);
  EXPECT_EQ(best[0].nickName, "Veteran");
}

TEST_F(Profiles, ShowEarnedEmblemsAndTitles) {
  EXPECT_EQ(EarnedBadges(2), std::vector<int32_t>());
  Play(1);
  // Three visits bring the emblem just once, so an award isn't repeated. The second match then
  // brings title 1, again once.
  EXPECT_EQ(EarnedBadges(3), std::vector<int32_t>{1}) << "one for each match";
  Play(1);
  EXPECT_EQ(EarnedBadges(3), std::vector<int32_t>{-1});
  servers.Ask("bob", SaveMainEmblemNotice{1, 1});
  // Emblem 1 was earned and emblem 5 wasn't: the second request must leave the first choice on the
  // profile and cause a complaint.
  servers.Ask("bob", SaveMainEmblemNotice{5, 0});
  EXPECT_EQ(vet.Ask<UserProfileInfoNotice>(UserProfileReq{"bob"}).emblem, 1);
  EXPECT_EQ(servers.Complaints().back(), "game 0 bob: shows an emblem or title that it hasn't earned");
}

TEST(BotProfiles, HaveAHistory) {
  Options options = Options::ForTests(CONTENT_FOLDER);
  // The servers take the options in their constructor, so bots must be switched on before that.
  options.bots = true;
  Servers servers(options);
  RawClient vet = InLobby(servers, "veteran");
  const auto card = vet.Ask<UserProfileInfoNotice>(UserProfileReq{"Preecha"});
  EXPECT_GT(card.win, 0);
  EXPECT_GT(card.emblem, 0);
  EXPECT_GT(card.hit, card.headchest_hit);

  const auto inClan = vet.Receive<PlatformClanUserRecordNotice>();
  ASSERT_TRUE(inClan);
  EXPECT_GT(inClan->win, 0);
  EXPECT_LT(inClan->win, card.win) << "the card also counts clan matches";
}

TEST(BotProfiles, DifferAcrossServers) {
  Options options = Options::ForTests(CONTENT_FOLDER);
  options.bots = true;
  Servers servers(options);
  servers.Ask("bob", PlatformRankingListReq{});
  const auto ranking = Unpack<PlatformRankingListAck>(servers.TakeReceived("bob").back().payload).points;
  EXPECT_GT(ranking.size(), 50u);
  std::map<int32_t, std::string> byPoints;
  for (const RankedByPoints& one : ranking) {
    // If the points are already in the map, try_emplace changes nothing and returns the existing
    // entry, so the message can name both players who share them.
    const auto [other, isNew] = byPoints.try_emplace(one.point, one.nickName);
    EXPECT_TRUE(isNew) << one.nickName << " and " << other->second;
  }
}
