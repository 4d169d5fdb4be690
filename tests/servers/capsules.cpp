/*
 * Checks the capsule machines: that draws follow the odds shown to the player, that a machine
 * empties and refills correctly, and that the right coins are charged. Requests go straight to the
 * server object, and a recording player keeps the replies, of which the tests read the last one of
 * a type. The account's purse is set directly before the draws.
 */
#include "messages/capsules.h"

#include <gtest/gtest.h>

#include "messages/find.h"
#include "recording_player.h"
#include "servers/shop/capsules.h"

using namespace servers;

namespace {

struct Capsules : testing::Test, ServerWithPlayer {
  // Returns 0 unless exactly one prize was drawn. A weapon comes with a code, whose first letter
  // is skipped, so "A0150" gives 150; other prizes carry their number as it is.
  uint32_t Drawn() const {  // CID of the prize
    const auto reply = player->Last<UseCapsuleCoinAck>();
    if (reply.result != UseCapsuleCoinAck::Drawn || reply.prizes.size() != 1) return 0;
    const auto& prize = reply.prizes[0].prize;
    if (auto* weapon = std::get_if<CAPSULE_RESULT_INFO::Item<1>>(&prize))
      return uint32_t(std::stoi(&weapon->item_code[1]));
    return std::get<CAPSULE_RESULT_INFO::WebItem<2>>(prize).web_ID;
  }
};

}  // namespace

TEST_F(Capsules, MatchTheShownOdds) {
  constexpr int draws = 2000;
  // A draw costs two gold coins, so the purse must be empty after exactly 2000 draws.
  account.purse.goldCoins = 2 * draws;
  TellMachines(*player);
  const auto machines = player->Last<CapsuleShopTotalItemInfoNotice>().machines;
  EXPECT_FALSE(machines.at(0).iscash) << "the first machine is affordable for new players";
  CAPSULE_INFO machine = *FindBy(machines, &CAPSULE_INFO::iscash, true);
  DrawStatistics statistics;
  for (int draw = 0; draw < draws; ++draw) {
    // The chance is noted before the draw, from what is left at that moment. With 5 of 40 capsules
    // it is 0.125, and it changes with each capsule taken.
    for (const auto& prize : machine.sub_capsule_info)
      statistics.AddChance(prize.cid, double(prize.count) / machine.current_capsule_count);
    // Drops the older replies, so that a missing answer can't be mistaken for the previous one.
    player->received.clear();
    server.Ask(*player, UseCapsuleCoinReq{true, machine.capsule_id});
    ++statistics.all[Drawn()].drawn;
    const auto left = player->Last<CapsuleShopUpdateItemInfoNotice>();
    machine.current_capsule_count = left.current_capsule_count;
    for (size_t i = 0; i < left.prizes.size(); ++i) machine.sub_capsule_info[i].count = left.prizes[i].count;
  }
  EXPECT_EQ(account.purse.goldCoins, 0);
  // A failed draw would be counted under number 0 and add a ninth entry.
  EXPECT_EQ(statistics.all.size(), 8u);
  statistics.ExpectLikely();
}

TEST_F(Capsules, AMachineEmptiesUntilTheTopPrizeIsDrawn) {
  // Shaking costs three silver coins, so this pays for 40 capsules, enough to empty the machine
  // once.
  account.purse.silverCoins = 3 * 40;
  const CapsuleMachine& machine = shared.goods.machines.at(1);
  int left = 40;
  do {
    server.Ask(*player, ShakeCapsuleReq{false, machine.id});
    const bool isGreat = Drawn() == machine.prizes[0].id;
    // The top prize refills the machine to 40, which also ends the loop; other prizes leave one
    // capsule less. The top prize must come by the 40th draw.
    left = isGreat ? 40 : left - 1;
    EXPECT_EQ(player->Last<CapsuleShopUpdateItemInfoNotice>().current_capsule_count, left);
  } while (left < 40);
  EXPECT_EQ(account.items.items.back().timeleft, permanentDays);
}

TEST_F(Capsules, RequireTheRightCoins) {
  const struct {
    int64_t silver, gold;
    bool shakes;
    uint16_t machine;
    int64_t silverLeft, goldLeft;
    // A plain draw costs 2 coins and a shaken one 3. Machine 202 takes silver and 201 gold,
    // although the first field of the request is true in each case. A refused draw leaves both
    // balances as they were.
    bool isDrawn;
  } cases[] = {{2, 0, false, 202, 0, 0, true},  {1, 9, false, 202, 1, 9, false}, {2, 0, true, 202, 2, 0, false},
               {3, 0, true, 202, 0, 0, true},   {0, 3, true, 201, 0, 0, true},   {9, 1, false, 201, 9, 1, false},
               {9, 9, false, 200, 9, 9, false}, {9, 9, false, 0, 9, 9, false}};
  for (auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    account.purse.silverCoins = one.silver;
    account.purse.goldCoins = one.gold;
    if (one.shakes) server.Ask(*player, ShakeCapsuleReq{true, one.machine});
    else server.Ask(*player, UseCapsuleCoinReq{true, one.machine});
    EXPECT_EQ(account.purse.silverCoins, one.silverLeft);
    EXPECT_EQ(account.purse.goldCoins, one.goldLeft);
    EXPECT_EQ(player->Last<UseCapsuleCoinAck>().result == UseCapsuleCoinAck::Drawn, one.isDrawn);
  }
}
