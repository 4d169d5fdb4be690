// Players in the current channel.
#include "game/common/data/user_info.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/network_lobby.h"
#include "game/lobby/rooms/enter_room_ui.h"
#include "messages/channels.h"

using UserInfo::MutableUser, UserInfo::User;

// Two lists share this message id: all users with their rooms, and users who can be invited. Both replies may be on
// their way. The layout that was requested last is used, unless only the other one matches the payload's size.
template <>
UserListInChannelAck Read(const Packet& packet) {
  const bool invites = UIManager::IsOpen<Lobby_EnterRoomUI>() && UserInfo::Room().invite_button_click;
  UserListInChannelAck asked{.withRooms = !invites}, other{.withRooms = invites};
  const auto fits = [&](const UserListInChannelAck& list) {
    return Pack(list).payload.size() == packet.payload.size();
  };
  Unpack(packet.payload, asked);
  if (fits(asked)) return asked;
  Unpack(packet.payload, other);
  return fits(other) ? other : asked;
}

static void Keep(XQ_CHANNELUSER user) {
  user.emblem_effect = std::max(0, user.emblem_effect);
  if (user.nickname == User().nick) {
    if (std::exchange(MutableUser().id, user.id) != user.id) ShowRoom();  // who may start the match depends on this id
    MutableUser().color_codename = user.color_codename;
  }
  MutableUser().xq_channeluser[user.id] = std::move(user);
}
static void OnUserList(const UserListInChannelAck& reply) {
  const auto room = UIManager::GetOpen<Lobby_EnterRoomUI>();
  const bool isInviting = room && UserInfo::Room().invite_button_click;
  // A late list of players to invite would replace the complete one, which always contains the player.
  if (!isInviting && !FindBy(reply.users, &XQ_CHANNELUSER::nickname, User().nick)) return;
  MutableUser().xq_channeluser.Clear();
  for (const XQ_CHANNELUSER& user : reply.users) Keep(user);
  for (const Invitee& user : reply.invitees) Keep(user);
  if (!reply.withRooms) room->InvitePopup_ACK();
}
static void OnEnterChannel(const EnterChannelNotice& notice) {
  MutableUser().xq_channeluser[notice.user.id] = notice.user;
}
static void OnLeaveChannel(const LeaveChannelNotice& notice) { MutableUser().xq_channeluser.Remove(notice.user); }
static void OnChangeUserLocation(const ChangeUserLocationNotice& notice) {
  if (XQ_CHANNELUSER* user = MutableUser().xq_channeluser.Find(notice.user)) user->room_id = notice.room;
}

const Handlers channelUserHandlers = {
    On<OnUserList>(),
    On<OnEnterChannel>(),
    On<OnLeaveChannel>(),
    On<OnChangeUserLocation>(),
};
