// What servers say while the player goes from one to another.
#include "game/frame/user_info.h"
#include "game/lobby_protocol/network_lobby.h"
#include "game/lobby_protocol/server_select_ui.h"
#include "game/messages/account.h"
#include "game/network/account_data.h"
#include "game/ui/ui_manager.h"

static void GameServer_ServerList_Ack(const PlatformServerListAck& reply) { UIManager::OpenAndGet<ServerSelectUI>()->Init(reply.servers); }

// A step of the way there. What comes without such a way is old news.
template <auto step, class Message>
static Handlers::value_type StepOf(void (ServerSwitch::*)(const Message&)) {
  return {Message::id, [](Component& receiver, const Packet& packet) {
            ServerSwitch& way = static_cast<Network_Lobby&>(receiver).serverSwitch;
            if (way.IsUnderWay()) (way.*step)(Read<Message>(packet));
          }};
}
template <auto step>
static Handlers::value_type Step() {
  return StepOf<step>(step);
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
    On<GameServer_ServerList_Ack>(),
    Step<&ServerSwitch::AddressKnown>(),
    Step<&ServerSwitch::ServerLeft>(),
    Step<&ServerSwitch::SessionServerGreets>(),
    Step<&ServerSwitch::ReloginAnswered>(),
    Step<&ServerSwitch::GameServerGreets>(),
    Step<&ServerSwitch::Connected>(),
    Step<&ServerSwitch::UserDataAnswered>(),
    Step<&ServerSwitch::MessengerAnswered>(),
    On<Take<UserDataInDbNotice>>(),
    On<Take<CharacterDataInDbNotice>>(),
    On<Take<WareDataInDbNotice>>(),
    On<Take<ItemDataInDbNotice>>(),
    On<Take<ClanInfoNotice>>(),
    On<Take<CheckPcbangIpNotice>>(),
    On<Take<WebItemWareDataAck>>(),
    On<Take<RecycleCoinNotice>>(),
    On<Take<ClientItemNotice>>(),
    On<Take<VipServerTicket>>(),
    On<Take<FacebookInfoNotice>>(),
    On<Take<EmblemCompleteListNotice>>(),
    On<Take<TitleCompleteListNotice>>(),
};
