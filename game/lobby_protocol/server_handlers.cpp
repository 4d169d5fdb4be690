// What a game server tells when the player comes from another one. Most of it is known since the title; characters and
// clan may have changed.
#include "game/lobby_protocol/network_lobby.h"
#include "game/lobby_protocol/server_select_ui.h"
#include "game/messages/login.h"
#include "game/network/account_data.h"
#include "game/ui/ui_manager.h"

static void OnServerList(const PlatformServerListAck& reply) { UIManager::OpenAndGet<ServerSelectUI>()->Init(reply.servers); }
static void OnCharacters(const CharacterDataInDbNotice& notice) {
  Keep(notice);
  WearEquipment();
}

const Handlers serverHandlers = {
    On<OnServerList>(),
    On<OnCharacters>(),
    On<Take<ClanInfoNotice>>(),
};
