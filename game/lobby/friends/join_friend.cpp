#include "game/lobby/friends/join_friend.h"

#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/util.h"
#include "game/lobby/channels/channel_select_ui.h"
#include "game/lobby/channels/texts.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/network_lobby.h"
#include "game/lobby/friends/texts.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "messages/channels.h"
#include "messages/friends.h"
#include "messages/rooms.h"
#include "messages/sign_in.h"

using UserInfo::User;

static uint16_t RoomInThisChannel(const std::string& nickname) {
  for (auto& [id, user] : User().xq_channeluser)
    if (user.nickname == nickname) return user.room_id;
  return 0;
}

// Text id of the reason why the player may not enter such a channel; 0 if they may.
static int WhyNotEnter(CHANNEL_TYPE type) {
  if (type == CHANNEL_TYPE::CT_RANK_CHANNEL && User().rank > 0) return Texts::onlyBeginners;
  return type == CHANNEL_TYPE::CT_CLAN_CHANNEL && !User().HasClan() ? Texts::onlyClanMembers : 0;
}

static XQ_SERVER CurrentServer() { return {User().my_server_type, uint16_t(User().my_server)}; }

// Both return false if the player doesn't get there; the reason has been shown then.
static RoutineOf<bool> GoToServer(XQ_SERVER server) {
  if (server.server_number == User().my_server) co_return true;
  World::FindComponent<Network_Lobby>()->GoToServer(server);
  co_await Until([] { return !Network_Lobby::IsChangingServer(); });
  co_return Network_Lobby::hasChangedServer;
}
static RoutineOf<bool> GoToChannel(int channel) {
  if (channel != User().my_channel) co_await UIManager::GetUI<ChannelSelectUI>(true)->GoTo(channel);
  const bool isThere = channel == User().my_channel;
  if (!isThere && !UIManager::IsOpen<TextUI>()) OpenTextUI(Texts::notice, Texts::noFreeSlot);
  co_return isThere;
}

// Whether the player may enter a room of this channel; if not, the reason has been shown.
static RoutineOf<bool> MayJoin(uint16_t room) {
  if (!co_await Ask<RoomListAck>(RoomListReq{})) co_return false;
  const auto list = UIManager::GetUI<Lobby_WaitingRoomUI>(true);
  co_return list->MayJoin(list->Info(room));
}

static uint16_t TellNowhereToJoin(const std::string& nickname) {
  OpenTextUI(Texts::notice, UIUtil::GetLanguageText(Texts::nowhereToJoin, {nickname}));
  return 0;
}

// The following return the friend's room, or 0 if the player can't join; the reason has been shown then.

// Whether another channel and a room in it have a free slot is only known there. If not, the player returns to their
// own room.
static RoutineOf<uint16_t> GoToOtherChannel(std::string nickname, XQ_SERVER server, int channel) {
  const bool staysOpen = UserInfo::Room().room_userdata.Size() > 1;
  const uint16_t ownRoom = staysOpen ? UserInfo::Room().room_id : 0;
  const XQ_SERVER ownServer = CurrentServer();
  const int ownChannel = User().my_channel;
  if (UserInfo::Room().room_id && !co_await Ask<LeaveRoomAck>(LeaveRoomReq{})) co_return 0;
  if (!co_await GoToServer(server)) co_return 0;
  const bool isThere = co_await GoToChannel(channel);
  if (isThere && !co_await Ask<UserListInChannelAck>(UserListInChannelReq{User().my_channel, true})) co_return 0;
  const uint16_t room = isThere ? RoomInThisChannel(nickname) : 0;
  if (room && (!ownRoom || co_await MayJoin(room))) co_return room;
  if (ownRoom && co_await GoToServer(ownServer) && co_await GoToChannel(ownChannel))
    UIManager::GetUI<Lobby_WaitingRoomUI>(true)->InviteGoRoomInfo(ownRoom, "");
  co_return isThere && !room ? TellNowhereToJoin(nickname) : 0;
}

// Requests the friend list again, because locations in it get outdated. It leaves out practice rooms, which can't be
// joined, and numbers above 255, which the channel's user list has.
static RoutineOf<uint16_t> GoToFriend(std::string nickname) {
  if (!co_await Ask<MessengerExFriendListNotice>(MessengerExMessengerOpen{})) co_return 0;
  const XQ_Friend* known = User().xq_friend.Find(nickname);
  if (!known || !known->state) co_return TellNowhereToJoin(nickname);
  const XQ_Friend location = *known;
  const bool isNear = location.server_id == User().my_server && location.channel_id == User().my_channel;
  const uint16_t nearRoom = isNear ? RoomInThisChannel(nickname) : 0;
  const uint16_t room = nearRoom > 255 ? nearRoom : location.room_id;
  if (!room) co_return TellNowhereToJoin(nickname);
  if (isNear) {
    const uint16_t ownRoom = UserInfo::Room().room_id;
    if (!ownRoom || room == ownRoom) co_return room;
    if (!co_await MayJoin(room) || !co_await Ask<LeaveRoomAck>(LeaveRoomReq{})) co_return 0;
    co_return room;
  }

  XQ_SERVER server = CurrentServer();
  if (location.server_id != User().my_server) {
    const auto list = co_await Ask<PlatformServerListAck>(PlatformServerListReq{});
    if (!list) co_return 0;
    const XQ_SERVER* found = FindBy(list->servers, &XQ_SERVER::server_number, uint16_t(location.server_id));
    if (!found) co_return TellNowhereToJoin(nickname);
    server = *found;
  }
  const bool isForClans = server.server_type == eGameServerType::Clan;
  if (const int refusal =
          WhyNotEnter(isForClans ? CHANNEL_TYPE::CT_CLAN_CHANNEL : TypeOfChannel(location.channel_id))) {
    OpenTextUI(Texts::notice, refusal);
    co_return 0;
  }
  co_return co_await GoToOtherChannel(nickname, server, location.channel_id);
}
static Routine Join(std::string nickname) {
  Spinner spinner;
  const uint16_t room = co_await GoToFriend(nickname);
  if (!room) co_return;
  if (room == UserInfo::Room().room_id) UIManager::GetUI<LobbyTopUI>(true)->OnClick_Back();  // same room
  else UIManager::GetUI<Lobby_WaitingRoomUI>(true)->InviteGoRoomInfo(room, "");
}
void JoinFriend(const std::string& nickname) { World::FindComponent<Network_Lobby>()->Run(Join(nickname)); }
