#include "messages/lobby.h"
#include "tests/messages/sample.h"

TEST(Samples, LobbyRequests) {
  ExpectSample(EnterForceSettingReq{.tab = 2}, "00 00 02 00");
  ExpectSample(EnterForceSettingAck{}, "00");
  ExpectSample(CheckBalanceAck{.cash = 70000}, "70110100");
  ExpectSample(PlatformDeviceNumberReq{.device = "d7"}, "'d7'00");
  ExpectSample(PlatformCheckExistMonthPackageReq{.item = 252633}, "D9DA0300");
  ExpectSample(PlatformTutorialUpdateReq{.stage = 8}, "08000000");
}
