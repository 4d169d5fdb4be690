// What a game server tells when the player comes from another one. Most of it is known since the title; characters and
// clan may have changed.
#include "game/channels/account_data.h"
#include "game/channels/server_select_ui.h"
#include "game/data/user_info.h"
#include "game/lobby/network_lobby.h"
#include "game/messages/sign_in.h"
#include "game/ui/ui_manager.h"

static void OnServerList(const PlatformServerListAck& reply) { UIManager::ShowUI<ServerSelectUI>(reply.servers); }
static void OnCharacters(const CharacterDataInDbNotice& notice) {
  Keep(notice);
  UserInfo::Change().Dress();
}

const Handlers serverHandlers = {
    On<OnServerList>(),
    On<OnCharacters>(),
    On<Take<ClanInfoNotice>>(),
};
