// Changes to the settings of the player's room.
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/common/network_lobby.h"
#include "game/lobby/inventory/inventory_ui.h"
#include "game/lobby/rooms/enter_room_ui.h"
#include "messages/rooms.h"

namespace {
using UserInfo::Room;

// Some modes are only played on certain maps. The captain's client requests another one.
void EnsurePlayableMap() {
  const auto room = UIManager::GetOpen<Lobby_EnterRoomUI>();
  if (room && Util::IsCaptain(UserInfo::User().id)) room->EnsurePlayableMap();
}
void OnChangeGameType(const ChangeGameTypeAck& reply) {
  Room().room_type = reply.mode;
  ShowRoom();
  EnsurePlayableMap();
  const auto room = UIManager::GetOpen<Lobby_EnterRoomUI>();
  if (room && reply.mode == EGameModeType::MODETYPE_SNIPER) room->CancelReady();
  if (const auto inventory = UIManager::GetOpen<InventoryUI>()) inventory->ShowSet();
}
void OnCondition(const ChangeVictoryConditionAck& reply) {
  Room().condition = reply.condition;
  ShowRoom();
}
void OnChangeTeamSwap(const ChangeTeamSwapAck& reply) {
  Room().teamswap = reply.teamSwap;
  ShowRoom();
}
void OnChangeThirdView(const ChangeThirdViewAck& reply) {
  Room().autoFire = reply.autoFire || Util::IsForBeginners();
  ShowRoom();
}
void OnChangeIntrude(const ChangeIntrudeAck& reply) {
  Room().intrude = reply.intrude;
  ShowRoom();
}
void OnChangeMap(const ChangeMapNotice& notice) {
  Room().map = notice.map;
  ShowRoom();
  EnsurePlayableMap();  // it may have been chosen before the mode changed
}
}  // namespace

const Handlers roomSettingHandlers = {
    On<OnChangeGameType>(),  On<OnCondition>(),     On<OnChangeTeamSwap>(),
    On<OnChangeThirdView>(), On<OnChangeIntrude>(), On<OnChangeMap>(),
};
