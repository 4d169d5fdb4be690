#include "game/messages/channels.h"

#include "game/messages/catalogue.h"

std::vector<MessageType> ChannelMessages() {
  return TypesOf<ChannelListReq, ChannelListAck, EnterChannelReq, EnterChannelAck, LeaveChannelReq, LeaveChannelAck,
                 UserListInChannelReq, UserListInChannelAck, EnterChannelNotice, LeaveChannelNotice,
                 ChangeUserLocationNotice, RoomListReq, RoomListAck, CreateRoomNotice, DeleteRoomNotice,
                 ChangeRoomTypeNotice, ChangeRoomCountNotice, ChangeRoomStatusNotice, ChangeIntrudeNotice,
                 ChangeTeamSwapNotice, ChangeRoomOrderNotice, PlatformChangeThirdViewNotice>();
}
