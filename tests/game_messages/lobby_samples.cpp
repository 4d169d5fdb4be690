#include "game/messages/lobby.h"
#include "tests/game_messages/sample.h"

TEST(Samples, LobbyRequests) {
  ExpectSample(MessengerGetRequestUserFriendListReq{}, "");
  ExpectSample(PlatformMailCheckReq{}, "");
  ExpectSample(PlatformMailInfoReq{.kind = "A"}, "'A'00");
  ExpectSample(AttendanceInfoReq{}, "");
  ExpectSample(PlatformBattlePassInfoReq{}, "");
  ExpectSample(EmblemStateReq{}, "");
  ExpectSample(PlatformDeviceNumberReq{.device = "d7"}, "'d7'00");
  ExpectSample(PlatformDiscountItemListReq{}, "");
  ExpectSample(PlatformCheckExistMonthPackageReq{.item = 252633}, "D9DA0300");
  ExpectSample(PlatformEventAttendenceInfoReq{}, "");
  ExpectSample(PlatformTutorialUpdateReq{.stage = 8}, "08000000");
  ExpectSample(PlatformTutorialEmblemCompleteReq{}, "");
  ExpectSample(PlatformTutorialTitleCompleteReq{}, "");
  ExpectSample(PlatformTutorialRewardReq{}, "");
}
