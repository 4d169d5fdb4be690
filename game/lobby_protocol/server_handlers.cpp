// What servers say while the player goes from one to another. What comes without such a switch is old news.
#include "game/frame/user_info.h"
#include "game/lobby_protocol/network_lobby.h"
#include "game/lobby_protocol/server_select_ui.h"
#include "game/messages/account.h"
#include "game/network/account_data.h"
#include "game/ui/ui_manager.h"

static void GameServer_ServerList_Ack(const PlatformServerListAck& reply) { UIManager::OpenAndGet<ServerSelectUI>()->Init(reply.servers); }

static void GameServer_Platform_ServerIp_Ack(Network_Lobby& lobby, const UserGameServerIpAck& reply) {
  if (lobby.serverSwitch.IsUnderWay()) lobby.serverSwitch.AddressKnown(reply.address);
}
static void GameServer_ExitGameServer_Ack(Network_Lobby& lobby, const ExitGameServerAck& reply) {
  if (lobby.serverSwitch.IsUnderWay()) lobby.serverSwitch.ServerLeft(reply.timestamp);
}
static void SessionServer_Connect_Ack(Network_Lobby& lobby, const ConnectAck&) {
  if (lobby.serverSwitch.IsUnderWay()) lobby.serverSwitch.SessionServerGreets();
}
static void SessionServer_Relogin_Ack(Network_Lobby& lobby, const ReloginAck& reply) {
  if (lobby.serverSwitch.IsUnderWay()) lobby.serverSwitch.ReloginAnswered(reply.accepted);
}
static void GameServer_ConnectionAccept_Ack(Network_Lobby& lobby, const ConnectionAcceptAck&) {
  if (lobby.serverSwitch.IsUnderWay()) lobby.serverSwitch.GameServerGreets();
}
static void GameServer_ConnectionAck(Network_Lobby& lobby, const ConnectionAck& reply) {
  if (lobby.serverSwitch.IsUnderWay()) lobby.serverSwitch.Connected(reply.result);
}
static void GameServer_SendUserData_Ack(Network_Lobby& lobby, const SendUserDataAck& reply) {
  if (lobby.serverSwitch.IsUnderWay()) lobby.serverSwitch.UserDataAnswered(reply.accepted);
}
static void GameServer_Messenger_Login_Ack(Network_Lobby& lobby, const MessengerExLoginAck& reply) {
  if (lobby.serverSwitch.IsUnderWay()) lobby.serverSwitch.MessengerAnswered(reply.result);
}

// Most of what a server tells about the account is known since the title. Characters and clan may have changed.
template <class Notice>
static void Take(Network_Lobby& lobby, const Notice& notice) {
  constexpr bool characters = std::is_same_v<Notice, CharacterDataInDbNotice>;
  if constexpr (characters || std::is_same_v<Notice, ClanInfoNotice>) Keep(notice);
  if constexpr (characters) WearEquipment();
  if (lobby.serverSwitch.IsUnderWay()) lobby.serverSwitch.Arrived(Notice::id);
}

const Handlers serverHandlers = {
    On<GameServer_ServerList_Ack>(),      On<GameServer_Platform_ServerIp_Ack>(),
    On<GameServer_ExitGameServer_Ack>(),  On<SessionServer_Connect_Ack>(),
    On<SessionServer_Relogin_Ack>(),      On<GameServer_ConnectionAccept_Ack>(),
    On<GameServer_ConnectionAck>(),       On<GameServer_SendUserData_Ack>(),
    On<GameServer_Messenger_Login_Ack>(), On<Take<UserDataInDbNotice>>(),
    On<Take<CharacterDataInDbNotice>>(),  On<Take<WareDataInDbNotice>>(),
    On<Take<ItemDataInDbNotice>>(),       On<Take<ClanInfoNotice>>(),
    On<Take<CheckPcbangIpNotice>>(),      On<Take<WebItemWareDataAck>>(),
    On<Take<RecycleCoinNotice>>(),        On<Take<ClientItemNotice>>(),
    On<Take<VipServerTicket>>(),          On<Take<FacebookInfoNotice>>(),
    On<Take<EmblemCompleteListNotice>>(), On<Take<TitleCompleteListNotice>>(),
};
