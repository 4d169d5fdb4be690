// Entering a channel: another one of this server, or the first one on another server.
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "game/lobby/channels/channel_select_ui.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/rooms/invitation_card.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "messages/account.h"
#include "messages/channels.h"

struct ServerSelectUI;

static void OnChannelList(const ChannelListAck& reply) {
  if (IsAwaited<ChannelSelectUI>()) UIManager::ShowUI<ChannelSelectUI>(reply.channels);
}

static void Close(const ScreenName& selection) {
  if (!UIManager::IsOpen(selection)) return;
  if (ScreenHistory::Current() == selection) return StepBack(*UIManager::GetUI(selection, false));
  ScreenHistory::Close(selection);  // below the friend list, from which the player is joining a friend
}
static void OnEnterChannel(const EnterChannelAck& reply) {
  if (!reply.entered) return;
  UserInfo::MutableUser().my_channel_type = reply.channelType;
  for (ScreenName selection : {ScreenOf<ServerSelectUI>(), ScreenOf<ChannelSelectUI>()}) Close(selection);
  // Clears the list even if it is closed: the previous channel's rooms may have the same numbers.
  if (auto rooms = UIManager::GetUI<Lobby_WaitingRoomUI>(false)) rooms->RoomListObjOff();
  InvitationCard::Expire();  // for the same reason
  if (UIManager::IsOpen<Lobby_WaitingRoomUI>()) Send(RoomListReq{});
  Send(UserListInChannelReq{UserInfo::User().my_channel, true});
  Send(ChangeWareTypeReq{uint8_t(UserInfo::User().weaponType)});
}

const Handlers channelHandlers = {
    On<OnChannelList>(),
    On<OnEnterChannel>(),
};
