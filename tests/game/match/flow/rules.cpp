#include <gtest/gtest.h>

#include "game/match/flow/kill_ledger.h"
#include "messages/duplicate_filter.h"
#include "messages/match.h"
#include "messages/reward.h"

using enum EGameModeType;

TEST(Reward, DependsOnThePlayersResults) {
  const struct {
    const char* who;
    RewardFactors factors;
    int point, SP;
  } cases[] = {
      {"second of a team of five, four rounds won",
       {.mode = MODETYPE_TEAM, .players = 10, .kills = 5, .deaths = 3, .roundWins = 4, .rank = 2, .round = 6},
       230,
       540},
      {"the same with a mission",
       {.mode = MODETYPE_TEAM,
        .players = 10,
        .kills = 5,
        .deaths = 3,
        .roundWins = 4,
        .missions = 1,
        .rank = 2,
        .round = 3},
       250,
       370},
      {"last of six, with the clock just begun",
       {.players = 6, .deaths = 10, .suicides = 2, .rank = 6, .timeLeft = 600},
       30,
       50},
      {"and after three minutes", {.players = 6, .deaths = 10, .suicides = 2, .rank = 6, .timeLeft = 419}, 30, 250},
      {"first of three", {.players = 3, .kills = 4, .rank = 1, .timeLeft = 600}, 80, 125},
      {"first of eight", {.players = 8, .kills = 4, .rank = 1, .timeLeft = 600}, 150, 220},
      {"first of a full house", {.players = 16, .kills = 4, .rank = 1, .timeLeft = 600}, 336, 554},
      {"first of a team for points",
       {.mode = MODETYPE_TEAMSLAYER, .players = 8, .kills = 10, .rank = 1, .timeLeft = 300},
       226,
       534},
      {"no death penalty",
       {.players = 4, .kills = 2, .deaths = 5, .rank = 4, .timeLeft = 600, .noDeathPenalty = true},
       58,
       92},
      {"all bonuses",
       {.players = 4, .kills = 7, .rank = 6, .timeLeft = 600, .pointUp = true, .doubleUp = true, .addPoint = 12.5f},
       242,
       310},
      {"in an event",
       {.players = 4, .kills = 7, .rank = 6, .timeLeft = 600, .eventPoint = 50, .eventSP = 100},
       150,
       310},
  };
  for (auto& [who, factors, point, SP] : cases) {
    const Reward reward = RewardFor(factors);
    EXPECT_EQ(reward.point, point) << who;
    EXPECT_EQ(reward.SP, SP) << who;
  }
}

TEST(KillLedger, CountsEachKillOnce) {
  constexpr uint16_t ann = 1, bob = 2, cid = 3;
  KillLedger ledger;
  auto kill = [&](uint16_t killer, uint16_t dead, int kills, bool enemy = true) {
    return ledger.AddIfNew({.killer = killer, .dead = dead, .kills = kills}, enemy);
  };
  EXPECT_TRUE(kill(ann, bob, 1));
  EXPECT_FALSE(kill(ann, bob, 1)) << "reported by the other server";
  EXPECT_TRUE(kill(ann, cid, 3)) << "overtakes the second";
  EXPECT_TRUE(kill(ann, 4, 3)) << "by the same explosion, with the same count";
  ledger.Revived(bob);
  EXPECT_FALSE(kill(ann, bob, 1)) << "arrives late, after the respawn";
  EXPECT_TRUE(kill(ann, bob, 2));
  ledger.Revived(cid);
  EXPECT_TRUE(kill(cid, cid, 0, false)) << "suicide";
  EXPECT_FALSE(kill(cid, cid, 0, false));
  ledger.Revived(cid);
  EXPECT_TRUE(kill(cid, cid, 0, false)) << "another suicide";
  for (const char* life : {"first", "second"}) {
    EXPECT_TRUE(kill(5, 6, 0)) << life << " life, from a server that doesn't count kills";
    EXPECT_FALSE(kill(5, 6, 0)) << life;
    ledger.Revived(6);
  }
  ledger.ForgetPlayer(ann);
  ledger.Revived(bob);
  EXPECT_TRUE(kill(ann, bob, 1)) << "a new player with the same number";
}

TEST(Duplicates, AreDetectedWhereTheyWouldCountTwice) {
  const Packet shot = Pack(FireReq{.user = 1, .weapon = "Longshore"}), other = Pack(FireReq{.user = 2}),
               step = Pack(MoveReq{1});
  DuplicateFilter filter;
  const std::tuple<const Packet&, double, bool> arrivals[] = {{shot, 1, false}, {other, 1, false}, {shot, 1.3, true},
                                                              {shot, 2, false}, {step, 2, false},  {step, 2, false}};
  for (auto& [packet, now, isDuplicate] : arrivals)
    EXPECT_EQ(filter.IsDuplicate(packet, now), isDuplicate) << now << packet.id;
}
