#include "game/messages/sign_in.h"

#include "game/messages/catalogue.h"

std::vector<MessageType> LoginMessages() {
  return TypesOf<ConnectAck, PlatformLoginReq, PlatformLoginAck, LoginReq, LoginAck, ServerListReq, ServerListAck,
                 ServerIpReq, ServerIpAck, ReloginReq, ReloginAck, ForcedDisconnectUserAck, UserGameServerIpAck,
                 ConnectionAcceptAck, ConnectionReq, ConnectionAck, SendUserDataReq, SendUserDataAck, GetDbDataReq,
                 ExitGameServerReq, ExitGameServerAck, PlatformServerListReq, PlatformServerListAck,
                 PlatformServerIpReq, PlatformReconnectNotice, MessengerExLoginReq, MessengerExLoginAck,
                 CheckBalanceReq, CheckBalanceAck, LeaveForceSettingReq, PlatformRandomNicknameReq,
                 PlatformRandomNicknameAck, CheckOverlapNicknameReq, CheckOverlapNicknameAck, SaveNicknameReq,
                 SaveNicknameAck, PlatformNicknameSendReq, SetItemAttributeReq>();
}
