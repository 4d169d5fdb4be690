#include "messages/supply_box.h"

#include "tests/messages/sample.h"

TEST(Samples, SupplyBox) {
  using Reward = SupplyBoxRewardItemNotice;
  ExpectSample(SupplyBoxEnterReq{1909}, "75070000");
  ExpectSample(SupplyCoinKeyCountNotice{2, 5}, "02000000 05000000");
  ExpectSample(SupplyBoxFullItemAck{{{XQ_SUPPLYBOX_FULL_ITEM_INFO::Rare, 500005, 30, "A0141"}}},
               "01000000 0200 25A10700 1E000000 'A0141'00");
  ExpectSample(SupplyBoxItemAck{SupplyBoxResult::Done, {{500005, 1}}}, "00000000 01000000 25A10700 01000000");
  ExpectSample(SupplyBoxRefreshAck{1}, "01000000");
  ExpectSample(SupplyBoxUseAck{SupplyBoxResult::Refused, 7}, "F7FFFFFF 07000000 0000");
  ExpectSample(SupplyBoxUpdateItemCountNotice{500005, 29}, "25A10700 1D000000");
  ExpectSample(Reward{Reward::Item{1009, "A0141", 37, 7}}, "00 00000000 00 01 F1030000 'A0141'00 25000000 0700");
  ExpectSample(Reward{Reward::WebItem{Reward::WebItem::ForDays{1034, 37, 7}}},
               "00 00000000 00 02 04 0A040000 25000000 07000000");
  ExpectSample(Reward{Reward::WebItem{Reward::WebItem::Piece{4203, 0}}}, "00 00000000 00 02 06 6B100000 00000000");
}
