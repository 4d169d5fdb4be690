// Changing to another game server.
#include <algorithm>

#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/lost_connection.h"
#include "game/lobby/channels/channel_select_ui.h"
#include "game/lobby/channels/game_server.h"
#include "game/lobby/channels/texts.h"
#include "game/lobby/common/network_lobby.h"
#include "messages/channels.h"
#include "messages/friends.h"

using UserInfo::User;

// Enters the first free channel. If it refuses the player, tries others. Returns the error's text id, or 0 on success.
static RoutineOf<int> EnterFreeChannel() {
  constexpr int freeSlots = 5;
  const auto list = co_await Ask<ChannelListAck>(ChannelListReq{false});
  if (!list) co_return Texts::notConnected;
  auto free = std::find_if(list->channels.begin(), list->channels.end(), [](const XQ_CHANNEL& channel) {
    return channel.current_user_count <= channel.max_user_count - freeSlots;
  });
  if (free == list->channels.end()) co_return Texts::noFreeSlot;
  std::set<int> refused;
  for (int number = int(free - list->channels.begin()) + 1; number; number = FindFreeChannel(list->channels, refused)) {
    UserInfo::MutableUser().my_channel = uint8_t(number);
    const auto reply = co_await Ask<EnterChannelAck>(EnterChannelReq{User().my_channel});
    if (!reply) co_return Texts::notConnected;
    if (reply->entered) co_return 0;
    refused.insert(number);
  }
  co_return Texts::noFreeSlot;
}

// Leaves the channel, signs in at the session server again with the old game server's timestamp, and enters a channel
// of the new server, which sends all account data again. Returns the error's text id, or 0 on success.
static RoutineOf<int> SwitchServer(XQ_SERVER server) {
  if (!co_await Ask<LeaveChannelAck>(LeaveChannelReq{})) co_return Texts::notConnected;
  const auto ip = co_await Ask<UserGameServerIpAck>(PlatformServerIpReq{server.server_number});
  if (!ip) co_return Texts::notConnected;
  const auto left = co_await Ask<ExitGameServerAck>(ExitGameServerReq{});
  if (!left) co_return Texts::notConnected;

  GameNet::Instance()->TCP.ConnectSessionServer();
  if (!co_await Answer<ConnectAck>()) co_return Texts::notConnected;
  const auto known = co_await Ask<ReloginAck>(ReloginReq{User().my_usn, left->timestamp, User().loginserver_id});
  if (!known || !known->accepted) co_return Texts::notConnected;

  LeaveSessionServer();
  const auto connected = co_await EnterGameServer(ip->address, server, true);
  if (!connected || connected->result != ConnectionAck::LetIn || !co_await FetchAccount())
    co_return Texts::notConnected;
  const auto messenger = co_await Ask<MessengerExLoginAck>(MessengerExLoginReq{});
  if (!messenger || messenger->result != MessengerExLoginAck::LetIn) co_return Texts::notConnected;
  co_return co_await EnterFreeChannel();
}

void Network_Lobby::GoToServer(const XQ_SERVER& server) { changingServer = Run(ChangeServer(server)); }
Routine Network_Lobby::ChangeServer(XQ_SERVER server) {
  Spinner spinner;
  hasChangedServer = false;  // also if a lost connection ends this
  const int error = co_await SwitchServer(server);
  hasChangedServer = !error;
  if (error)  // the old server was left
    co_return OpenTextUI(Texts::notice, error, TextUIType::Netwrok, SessionErrorChecker::BackToTitle);
  Send(MessengerExMessengerOpen{});
  Send(MessengerGetRequestUserFriendListReq{});  // one may have arrived between the servers
}
