#include "messages/possessions.h"
#include "tests/messages/sample.h"

TEST(Samples, RewardsAndBalances) {
  using Reward = RewardItemNotice;
  ExpectSample(GetSalaryNotice{70000}, "70110100");
  ExpectSample(BuyWareSerialNotice{{7, 8}}, "07000000 08000000");
  ExpectSample(Reward{Reward::WebItem{5, 1017}}, "0000 00 05000000 F9030000");
  ExpectSample(Reward{Reward::Weapon{5, "A0111", 9, 1}}, "0000 01 05000000 'A0111'00 09000000 01");
  ExpectSample(Reward{Reward::Costume{5, "B2003", 9}}, "0000 02 05000000 'B2003'00 09000000");
  ExpectSample(Reward{Reward::SupplyKeys{3}}, "0000 0B 03000000");
}
