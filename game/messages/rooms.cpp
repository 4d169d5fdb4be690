#include "game/messages/rooms.h"

#include "game/messages/catalogue.h"

std::vector<MessageType> RoomMessages() {
  return TypesOf<CreateRoomReq, CreateRoomAck, EnterRoomReq, EnterRoomAck, PlatformQuickMatchCheckReq,
                 PlatformQuickMatchCheckAck, SearchInServerReq, QuickJoinAck, GameRoomIdNotice, InvitationReq,
                 InvitationAck, UserListInRoomReq, UserListInRoomAck, EnterRoomNotice, LeaveRoomNotice, LeaveRoomReq,
                 LeaveRoomAck, ForcedLeaveRoomReq, ForcedLeaveRoomAck, UserLocationReq, UserLocationAck,
                 ChangeOrderNotice, PlatformClanTeamAllChangeReq, PlatformClanTeamAllChangeNotice, GameReadyReq,
                 GameReadyAck, GameReadyNotice, AllUserStateNotice, ChangeMainEmblemNotice,
                 PlatformChangeNicknameNotice, PlatformChangeNicknameColorNotice, PlatformClanCloseNotice,
                 PlatformClanJoinNotice, EnterForceSettingReq, EnterForceSettingAck, ChangeGameTypeReq,
                 ChangeGameTypeAck, ChangeVictoryConditionReq, ChangeVictoryConditionAck, ChangeTeamSwapReq,
                 ChangeTeamSwapAck, ChangeThirdViewReq, ChangeThirdViewAck, ChangeIntrudeReq, ChangeIntrudeAck,
                 ChangeGameMapReq, ChangeMapNotice, CharacterInfoCReq, CharacterInfoCAck>();
}
