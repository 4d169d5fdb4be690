// What a game server sends when the player changes to it. Most of it is known since the sign-in; characters and clan
// may have changed.
#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/channels/account_data.h"
#include "game/lobby/channels/server_select_ui.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/inventory/inventory_ui.h"
#include "messages/find.h"
#include "messages/sign_in.h"

static void OnServerList(const PlatformServerListAck& reply) {
  if (IsAwaited<ServerSelectUI>()) UIManager::ShowUI<ServerSelectUI>(reply.servers);
}
static void OnCharacters(const CharacterDataInDbNotice& notice) {
  const std::vector<XQ_CHARACTER> before = UserInfo::User().xq_character;
  Keep(notice);
  if (UIManager::IsOpen<InventoryUI>())  // a change may still be on its way to the servers
    for (XQ_CHARACTER& character : UserInfo::MutableUser().xq_character)
      if (auto known = FindBy(before, &XQ_CHARACTER::ig_usn, character.ig_usn))
        character.equip_status = known->equip_status;
  UserInfo::MutableUser().CopyEquippedItems();
  RefreshInventory();
}

const Handlers serverHandlers = {
    On<OnServerList>(),
    On<Take<ClanInfoNotice>>(),
};
const Handlers characterHandlers(Handlers::Lobby | Handlers::Match, {On<OnCharacters>()});  // also after buying one
