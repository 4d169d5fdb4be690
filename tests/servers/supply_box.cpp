#include "messages/supply_box.h"

#include <gtest/gtest.h>

#include "recording_player.h"
#include "servers/events/supply_box.h"

using namespace servers;

namespace {

struct SupplyBoxes : testing::Test, ServerWithPlayer {
  std::vector<XQ_SUPPLYBOX_ITEM_INFO> Inside() { return Ask<SupplyBoxItemAck>(SupplyBoxItemReq{}).items; }
  std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO> Season() { return Ask<SupplyBoxFullItemAck>(SupplyBoxFullItemReq{}).prizes; }
};

}  // namespace

TEST_F(SupplyBoxes, MatchTheShownOdds) {
  constexpr int boxes = 4000;
  account.purse.supplyKeys = 2 * boxes;
  account.purse.supplyCoins = boxes;
  DrawStatistics statistics;
  for (int box = 0; box < boxes; ++box) {
    shared.supplies.Change().clear();  // a new season for each draw, otherwise all prizes would come out in the end
    Ask<SupplyBoxRefreshAck>(SupplyBoxRefreshReq{});
    const auto season = Season();
    int all = 0;
    for (auto& prize : season) all += prize.item_count;
    for (auto& prize : season) statistics.AddChance(uint32_t(prize.item_id), double(prize.item_count) / all);
    if (box == 0) EXPECT_EQ(all, 1000);
    const int drawn = Ask<SupplyBoxUpdateItemCountNotice>(SupplyBoxUseReq{}).item_id;
    ++statistics.all[uint32_t(drawn)].drawn;
  }
  EXPECT_EQ(account.purse.supplyKeys, 0);
  EXPECT_EQ(statistics.all.size(), 20u);
  statistics.ExpectLikely();
}

TEST_F(SupplyBoxes, OnlyContainRemainingPrizes) {
  account.purse.supplyKeys = account.purse.supplyCoins = 3;
  const auto inside = Inside();
  EXPECT_EQ(inside.size(), 8u);
  const int gone = inside[0].item_id;
  shared.supplies.Change()[gone] = 0;  // won by others
  for (auto& one : Inside()) EXPECT_NE(one.item_id, gone);

  EXPECT_EQ(Ask<SupplyBoxRefreshAck>(SupplyBoxRefreshReq{}).coins, 1);
  EXPECT_EQ(player->Last<SupplyBoxItemAck>().items.size(), 8u);
  EXPECT_EQ(Ask<SupplyBoxUseAck>(SupplyBoxUseReq{}).keys, 1u);
  EXPECT_EQ(Ask<SupplyBoxUseAck>(SupplyBoxUseReq{}).result, SupplyBoxResult::Refused) << "one key is too few";
  EXPECT_EQ(account.purse.supplyKeys, 1);
  account.purse.supplyCoins = 0;
  EXPECT_EQ(Ask<SupplyBoxItemAck>(SupplyBoxRefreshReq{}).result, SupplyBoxResult::Refused);
}

TEST_F(SupplyBoxes, GiveAKeyForThirtyKills) {
  const struct { int kills, keys, reported; } matches[] = {{29, 0, 0}, {2, 1, 1}, {90, 4, 3}, {28, 4, 0}, {1, 5, 1}};
  for (auto [kills, keys, reported] : matches) {
    player->received.clear();
    EarnKeys(*player, kills);
    TellNewKeys(*player);
    EXPECT_EQ(account.purse.supplyKeys, keys) << kills;
    const auto notice = player->Last<RewardItemNotice>().reward;
    const auto* earned = std::get_if<RewardItemNotice::SupplyKeys>(&notice);
    EXPECT_EQ(earned ? earned->count : 0, reported) << kills;
  }
}
