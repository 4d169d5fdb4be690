#include "messages/shop.h"

#include "messages/capsules.h"
#include "tests/messages/sample.h"

TEST(Samples, Buying) {
  ExpectSample(BuyCharacterAck{Purchase::TooPoor}, "FE");
  ExpectSample(BuyArmsReq{.offer = 301800}, "E89A0400 0000");
  ExpectSample(BuyArmsAck{Purchase::Done, {1009, 15000, 1, 2, 3, 4, "A0180"}},
               "01 F1030000 983A 01 02 03 04 'A0180'00");
  ExpectSample(BuyDirectUseCashItemAck{Purchase::Done, 1034, 7}, "01 0A040000 07000000");
  ExpectSample(PlatformBuyDirectMoneyReq{.offer = 380510}, "02000000 5ECE0500");
  ExpectSample(PlatformBuyMoneyNotice{PlatformBuyMoneyNotice::Sp, 70000}, "02000000 70110100");
  ExpectSample(BuyCoinReq{6, 252166}, "06000000 06D90300");
  ExpectSample(BuyCoinAck{Purchase::Done, 70000, 5, 9}, "01 70110100 05000000 09000000");
  ExpectSample(PlatformCheckExistMonthPackageAck{1, 252633}, "01000000 D9DA0300");
}

TEST(Samples, Capsules) {
  ExpectSample(CapsuleShopTotalItemInfoNotice{{{201, true, 40, 3, {{1, 2, 128, 7, 2}}}}},
               "00 01 C900 00 01 00 0000 2800 00 00 0300 0000 01  01 02 80000000 0700 0200");
  ExpectSample(CapsuleShopUpdateItemInfoNotice{201, 39, 3, {{128, 1}}}, "C9 2700 0300 01 00 80000000 0100");
  ExpectSample(CapsuleCoinCountNotice{70000, 5, 9}, "70110100 05000000 09000000");
  ExpectSample(UseCapsuleCoinReq{true, 201}, "01 C900");
  ExpectSample(ShakeCapsuleReq{false, 202}, "00 CA00");
  ExpectSample(UseCapsuleCoinAck{UseCapsuleCoinAck::Drawn,
                                 500,
                                 {{CAPSULE_RESULT_INFO::Item<1>{1009, "A0128", 15000, 0}},
                                  {CAPSULE_RESULT_INFO::WebItem<2>{4, 1034, 37, 30}}}},
               "00 F4010000 02  01 F1030000 'A0128'00 983A0000 0000  02 04 0A040000 25000000 1E00");
}
