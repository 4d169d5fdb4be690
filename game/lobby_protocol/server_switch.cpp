#include "game/lobby_protocol/server_switch.h"

#include <algorithm>

#include "game/frame/user_info.h"
#include "game/lobby_protocol/network_lobby.h"
#include "game/network/account_data.h"
#include "game/network/login_requests.h"
#include "game/ui/message_boxes.h"

namespace {
constexpr int notConnected = 2319, noFreePlace = 2031;
NetContent& Tcp() { return GameNet::Instance()->TCP; }
using UserInfo::User;
}  // namespace

void ServerSwitch::Begin(const XQ_SERVER& to) {
  OpenLoadingUI(LoadingType::Network);
  *this = {};
  underWay = true;
  server = to;
  answer.Ask(LeaveChannelReq{});
}
void ServerSwitch::Frame() {
  if (answer.IsMissing()) Fail(notConnected);
}
// The old server is left by then, so only the title helps.
void ServerSwitch::Fail(int why) {
  *this = {};
  CloseLoading();
  OpenTextUI(1953, why, TextUIType::Netwrok, Network_Lobby::BackToTitle);
}

void ServerSwitch::ChannelLeft() { answer.Ask(PlatformServerIpReq{server.server_number}); }
void ServerSwitch::AddressKnown(const UserGameServerIpAck& reply) {
  address = reply.address;
  answer.Ask(ExitGameServerReq{});
}
void ServerSwitch::ServerLeft(const ExitGameServerAck& reply) {
  User().timestamp = reply.timestamp;
  Tcp().ConnectSessionServer();
  answer.Await();
}

void ServerSwitch::SessionServerGreets(const ConnectAck&) {
  if (Tcp().ConnectedServerType == NetContent::eServerType::SessionServer)
    answer.Ask(ReloginReq{User().my_usn, User().timestamp, User().loginserver_id});
}
void ServerSwitch::ReloginAnswered(const ReloginAck& reply) {
  if (!reply.accepted) return Fail(notConnected);
  Tcp().ConnectGameServer(address);
  answer.Await();
}

void ServerSwitch::GameServerGreets(const ConnectionAcceptAck&) {
  answer.Ask(ConnectionReq{User().loginserver_id, User().my_usn, GameNet::Instance()->GetRSAPublicKey()});
}
void ServerSwitch::Connected(const ConnectionAck& reply) {
  if (reply.result != 0) return Fail(notConnected);
  User().my_server = server.server_number;
  User().my_server_type = server.server_type;
  answer.Ask(SendUserData_Req());
}
void ServerSwitch::UserDataAnswered(const SendUserDataAck& reply) {
  if (!reply.accepted) return Fail(notConnected);
  answer.Ask(GetDbDataReq{User().platform_id, int(User().platform_type)});
}
void ServerSwitch::Arrived(uint16_t notice) {
  if (arrived.insert(notice).second && arrived.size() == accountNotices) answer.Ask(MessengerExLoginReq{});
}
void ServerSwitch::MessengerAnswered(const MessengerExLoginAck& reply) {
  if (reply.result != 0) return Fail(notConnected);
  answer.Ask(ChannelListReq{false});
}

void ServerSwitch::ChooseChannel(const std::vector<XQ_CHANNEL>& channels) {
  constexpr int freePlaces = 5;
  auto found = std::find_if(channels.begin(), channels.end(),
                            [](const XQ_CHANNEL& channel) { return channel.current_user_count <= channel.max_user_count - freePlaces; });
  if (found == channels.end()) return Fail(noFreePlace);
  User().my_channel = uint8_t(found - channels.begin() + 1);
  answer.Ask(EnterChannelReq{User().my_channel});
}
void ServerSwitch::ChannelAnswered(bool entered) {
  if (!entered) return Fail(noFreePlace);
  *this = {};
  CloseLoading();
}
