#include "game/messages/account.h"
#include "game/messages/channels.h"
#include "game/messages/lobby.h"
#include "game/messages/match.h"
#include "game/messages/match_rounds.h"
#include "game/messages/match_start.h"
#include "game/messages/rooms.h"
#include "game/messages/sign_in.h"
#include "tests/game_messages/sample.h"

template <class... Message>
void ExpectNoBytes() {
  (ExpectSample(Message{}, ""), ...);
}

TEST(Samples, WithoutABody) {
  ExpectNoBytes<PlatformBackgroundCheckAck, PlatformBundleCheckAck, PlatformWithdrawReq, LeaveChannelReq,
                LeaveChannelAck, RoomListReq, MessengerGetRequestUserFriendListReq, MessengerExMessengerOpen,
                ClanInfoReq, PlatformMailCheckReq, AttendanceInfoReq, PlatformCheckIngameMissionRewardInfoReq,
                PlatformBattlePassInfoReq, EmblemStateReq, PlatformDiscountItemListReq, PlatformEventAttendenceInfoReq,
                PlatformTutorialEmblemCompleteReq, PlatformTutorialTitleCompleteReq, PlatformTutorialRewardReq,
                PlatformTutorialRewardAck, PlatformIngamePossibleCheckReq, PlatformIngamePossibleCheckAck,
                EndDataLoadingReq, GameStartNotice, RoundStartNotice, PlatformGerilaEventInfoReq, PlayLatencyReq,
                AliveCheckAck, UserForcedDisconnectNotice, GameStartReq, GameEndAck, PlatformQuickMatchCheckReq,
                SearchInServerReq, UserListInRoomReq, LeaveRoomReq, LeaveRoomAck, ForcedLeaveRoomAck,
                PlatformClanTeamAllChangeReq, ConnectAck, ForcedDisconnectUserAck, ConnectionAcceptAck,
                ExitGameServerReq, PlatformServerListReq, PlatformReconnectNotice, MessengerExLoginReq, CheckBalanceReq,
                LeaveForceSettingReq, PlatformRandomNicknameReq>();
}
