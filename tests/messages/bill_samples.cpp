#include "messages/bills.h"

#include "tests/messages/sample.h"

TEST(Samples, Bills) {
  ExpectSample(PlatformGoogleBillCheckReq{"{}", "ab", 12, 1, 2, 2, "5", "cash_900", 380410, "35.00", 0, "SIM.1", 1},
               "'{}'00 'ab'00 0C000000 01000000 02000000 02000000 '5'00 'cash_900'00 FACD0500 '35.00'00 00000000 "
               "'SIM.1'00 01000000");
  ExpectSample(PlatformGoogleBillCheckAck{BillResult::Granted, "cash_900"}, "01000000 'cash_900'00");
  ExpectSample(PlatformAppleBillCheckAck{BillResult::Refused, ""}, "FFFFFFFF 00");
  ExpectSample(PlatformBuyPackageItemNotice{4301}, "00 CD100000 00000000");
  ExpectSample(PlatformBuyMonthPackageAck{252633}, "00000000 D9DA0300");
}
