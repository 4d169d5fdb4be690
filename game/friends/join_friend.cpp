#include "game/friends/join_friend.h"

#include "game/channels/channel_select_ui.h"
#include "game/data/text_formats.h"
#include "game/data/user_info.h"
#include "game/friends/texts.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/lobby/network_lobby.h"
#include "game/messages/channels.h"
#include "game/messages/friends.h"
#include "game/messages/rooms.h"
#include "game/messages/sign_in.h"
#include "game/network/ask.h"
#include "game/rooms/room_list_ui.h"

using UserInfo::User;

// The list of friends was right when it came, so it is asked for again. Its room numbers end at 255; those of the own
// channel's list are whole.
static RoutineOf<uint16_t> GoWhereHeIs(std::string nickname) {
  if (!co_await Ask<MessengerExFriendListNotice>(MessengerExMessengerOpen{})) co_return 0;
  const XQ_Friend* known = User().xq_friend.Find(nickname);
  if (!known || !known->state || !known->channel_id) co_return 0;
  const XQ_Friend friendNow = *known;
  if (UserInfo::Room().room_id && !co_await Ask<LeaveRoomAck>(LeaveRoomReq{})) co_return 0;
  if (friendNow.server_id != User().my_server) {
    const auto list = co_await Ask<PlatformServerListAck>(PlatformServerListReq{});
    const XQ_SERVER* server =
        list ? FindBy(list->servers, &XQ_SERVER::server_number, uint16_t(friendNow.server_id)) : nullptr;
    if (!server) co_return 0;
    World::FindComponent<Network_Lobby>()->GoToServer(*server);
    co_await Until([] { return !Network_Lobby::IsChangingServer(); });
  }
  if (friendNow.channel_id != User().my_channel)
    co_await UIManager::GetUI<ChannelSelectUI>(true)->GoTo(friendNow.channel_id);
  if (!co_await Ask<UserListInChannelAck>(UserListInChannelReq{User().my_channel, true})) co_return 0;
  for (auto& [id, user] : User().xq_channeluser)
    if (user.nickname == nickname) co_return user.room_id;
  co_return 0;
}
static Routine Join(std::string nickname) {
  Spinner spinner;
  const uint16_t room = co_await GoWhereHeIs(nickname);
  if (room) UIManager::GetUI<Lobby_WaitingRoomUI>(true)->InviteGoRoomInfo(room, "");
  else OpenTextUI(Texts::notice, FormatText(GetText(Texts::nowhereToJoin), {nickname}));
}
void JoinFriend(const std::string& nickname) { World::FindComponent<Network_Lobby>()->Run(Join(nickname)); }
