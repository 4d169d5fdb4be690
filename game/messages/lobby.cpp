#include "game/messages/lobby.h"

#include "game/messages/catalogue.h"

std::vector<MessageType> LobbyMessages() {
  return TypesOf<MessengerGetRequestUserFriendListReq, MessengerGetRequestUserFriendListAck, MessengerExMessengerOpen,
                 ClanInfoReq, ClanUserListReq, PlatformMailCheckReq, PlatformMailCheckAck, PlatformMailInfoReq,
                 AttendanceInfoReq, AttendanceInfoAck, PlatformCheckIngameMissionRewardInfoReq,
                 PlatformBattlePassInfoReq, EmblemStateReq, PlatformDeviceNumberReq, PlatformDiscountItemListReq,
                 PlatformCheckExistMonthPackageReq, PlatformEventAttendenceInfoReq, PlatformTutorialUpdateReq,
                 PlatformTutorialEmblemCompleteReq, PlatformTutorialTitleCompleteReq, PlatformTutorialRewardReq,
                 PlatformTutorialRewardAck>();
}
