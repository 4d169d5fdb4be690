#include "messages/battle_pass.h"
#include "messages/events.h"
#include "messages/mail.h"
#include "messages/offers.h"
#include "tests/messages/sample.h"

TEST(Samples, Mail) {
  ExpectSample(PlatformMailCheckAck{.unread = 2}, "02000000");
  ExpectSample(PlatformMailInfoReq{.kind = "B"}, "'B'00");
  ExpectSample(PlatformMailInfoAck{{{7, "Ann", "201", 600001, "2026-12-01", "2026-12-31", 1, "3"}}},
               "0100 07000000 'Ann'00 '201'00 C1270900 '2026-12-01'00 '2026-12-31'00 01000000 '3'00");
  ExpectSample(PlatformMailReciveReq{.item = 600001, .count = 1, .seq = 7}, "C1270900 01000000 07000000");
  ExpectSample(PlatformMailReciveAck{PlatformMailReciveAck::Received}, "05000000");
}

TEST(Samples, Attendance) {
  ExpectSample(AttendanceInfoAck{3, true, 28, {{1, 2, 500}}},
               "03000000 01 01000000 1C000000 01000000 02000000 F4010000");
  ExpectSample(AttendanceCheckReq{11, 202612}, "0B000000 74170300");
  ExpectSample(AttendanceCheckAck{AttendanceCheckAck::Received, 11}, "00000000 0B000000");
  ExpectSample(AttendanceCheckAck{AttendanceCheckAck::Refused}, "FFFFFFFF");
  using Notice = AttendanceRewardItemNotice;
  ExpectSample(Notice{Notice::Item{7, "A0110", 30, 7}}, "00*6 01 07000000 'A0110'00 1E000000 07000000");
  ExpectSample(Notice{Notice::WebItem{4, 1034, 30, 7}}, "00*6 02 04 0A040000 1E000000 07000000");
}
TEST(Samples, Missions) {
  ExpectSample(PlatformCheckIngameMissionRewardInfoNotice{{{5, "Y"}, {3, "N"}}}, "0200 05000000 'Y'00 03000000 'N'00");
  ExpectSample(PlatformCheckIngameMissionRecordInfoNotice{1, 2, 3, 4}, "01000000 02000000 03000000 04000000");
  ExpectSample(PlatformIngameMissionRewardItemInfoNotice{{{5, 1017}}}, "0100 05000000 F9030000");
  ExpectSample(PlatformIngameMissionRewardReq{5}, "05000000");
  ExpectSample(PlatformIngameMissionRewardAck{PlatformIngameMissionRewardAck::Received}, "01000000");
  ExpectSample(DailyMissionRewardReq{20261224}, "68293501");
  ExpectSample(DailyMissionRewardAck{DailyMissionRewardAck::Refused}, "FEFFFFFF");
  using Notice = DailyMissionRewardItemNotice;
  ExpectSample(Notice{Notice::Item{7, "A0110", 30}}, "00*6 01 07000000 'A0110'00 1E000000 0000");
  ExpectSample(Notice{Notice::WebItem{Notice::WebItem::ForDays{1034, 7}}}, "00*6 02 04 0A040000 07000000 00*4");
  ExpectSample(Notice{Notice::WebItem{Notice::WebItem::Piece{4201}}}, "00*6 02 06 69100000 00*4");
  ExpectSample(PlatformCouponUseReq{" a b"}, "' a b'00");
  ExpectSample(PlatformCouponUseAck{PlatformCouponUseAck::Accepted}, "01000000");
}
TEST(Samples, BattlePass) {
  ExpectSample(PlatformBattlePassInfoAck{{{2, 5, {1, 0, -1, 0, 0}, 1}}},
               "0100 02000000 05000000 01000000 00000000 FFFFFFFF 00*8 01000000");
  ExpectSample(PlatformSpBattlePassInfoAck{{{6, 5}}}, "0100 06000000 05000000 00*24");
  ExpectSample(PlatformBattlePassRewardReq{5, 3}, "05000000 03000000");
  ExpectSample(PlatformBattlePassRewardAck{BattlePassResult::Done}, "01000000");
  ExpectSample(PlatformSpBattlePassRewardAck{BattlePassResult::Unknown}, "FEFFFFFF");
  ExpectSample(PlatformBattlePassBuyReq{2}, "02000000");
  ExpectSample(PlatformBattlePassBuyAck{BattlePassResult::Done}, "01000000");
  ExpectSample(PlatformSpBattlePassBuyAck{BattlePassResult::Done}, "01000000");
}
TEST(Samples, Offers) {
  ExpectSample(PlatformDiscountItemListAck{{{8011, 30, 3430, 7, 1}}},
               "0100 4B1F0000 1E000000 660D0000 07000000 01000000");
  ExpectSample(PlatformEventAttendenceInfoAck{{{3, "20261224", 4, 610004, "Parrot", 1}}},
               "0100 03000000 '20261224'00 04000000 D44E0900 'Parrot'00 01000000");
  ExpectSample(PlatformEventAttendenceRewardAck{PlatformEventAttendenceRewardAck::Received, 610004},
               "01000000 D44E0900 00*8");
  ExpectSample(PlatformEventCoinInfoAck{120}, "78000000");
  ExpectSample(PlatformEventCoinRewardAck{10, 120}, "0A000000 78000000");
  ExpectSample(PlatformEventBuyItemReq{301520}, "D0990400");
  ExpectSample(PlatformEventBuyItemAck{PlatformEventBuyItemAck::Bought}, "0F");
  ExpectSample(PlatformEventBuyItemCheckAck{{301520}}, "0100 D0990400");
}
