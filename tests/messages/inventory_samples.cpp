#include "messages/inventory.h"
#include "tests/messages/sample.h"

TEST(Samples, Inventory) {
  ExpectSample(SellItemReq{300}, "2C010000");
  ExpectSample(SellItemAck{SellItemAck::Refused}, "FF");
  ExpectSample(RepairItemReq{300}, "2C010000");
  ExpectSample(PlatformTotalRepairReq{300}, "2C010000");
  ExpectSample(RepairItemAck{RepairItemAck::Repaired, 300}, "01 2C010000");
  ExpectSample(RecycleWeaponReq{300}, "2C010000 00000000");
  ExpectSample(RecycleWeaponAck{RecycleWeaponAck::Refused}, "FFFFFFFF");
  ExpectSample(SetItemAttributeAck{SetItemAttributeAck::Done}, "01");
}

// Each 10 % of durability costs 50 SP; less than that is free.
TEST(Prices, OfRepairsDependOnDurability) {
  const std::tuple<int, int, int> cases[] = {{10000, 0, 0}, {9500, 0, 2}, {9000, 50, 5}, {1, 450, 49}, {0, 500, 50}};
  for (auto [left, sp, cash] : cases) {
    EXPECT_EQ(RepairPrice(left), sp) << left;
    EXPECT_EQ(TotalRepairPrice(left), cash) << left;
  }
}
