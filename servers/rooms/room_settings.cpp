// Settings that the captain changes. All members are notified, and the channel, too, if the room list shows the
// setting.
#include "messages/channels.h"
#include "messages/rooms.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {

// The player's room; null unless the player is its captain and no match is running.
Room* OwnRoom(Player& player) {
  const bool may = player.room && player.room->IsCaptain(player.id) && player.room->status == Room_Info::Waiting;
  if (!may) player.Complain("may not change a room");
  return may ? player.room : nullptr;
}

void ChangeMap(Player& player, const ChangeGameMapReq& request) {
  if (player.room && !player.room->IsCaptain(player.id)) return;  // all clients ask if a map doesn't fit the mode
  Room* room = OwnRoom(player);
  if (!room) return;
  if (!IsValidMap(room->state.room_type, request.map))
    return player.Complain("chooses the invalid map " + std::to_string(request.map));
  room->state.map = request.map;
  player.server.TellRoom(*room, ChangeMapNotice{request.map});
}

void ChangeMode(Player& player, const ChangeGameTypeReq& request) {
  Room* room = OwnRoom(player);
  if (!room) return;
  if (!HasMode(player.server.channels[room->channel - 1], request.mode))
    return player.Complain("chooses a mode that the channel doesn't have");
  UserListInRoomAck& state = room->state;
  state.room_type = request.mode;
  state.condition = DefaultCondition(request.mode);
  player.server.TellRoom(*room, ChangeGameTypeAck{request.mode});
  player.server.TellRoom(*room, ChangeVictoryConditionAck{state.condition});
  player.server.TellChannel(room->channel, ChangeRoomTypeNotice{room->id, request.mode});
}

void ChangeCondition(Player& player, const ChangeVictoryConditionReq& request) {
  Room* room = OwnRoom(player);
  if (!room) return;
  if (!IsValidCondition(room->state.room_type, request.condition))
    return player.Complain("chooses the invalid victory condition " + std::to_string(request.condition));
  room->state.condition = request.condition;
  player.server.TellRoom(*room, ChangeVictoryConditionAck{request.condition});
}

void ChangeTeamSwap(Player& player, const ChangeTeamSwapReq& request) {
  Room* room = OwnRoom(player);
  if (!room) return;
  room->state.teamswap = request.teamSwap;
  player.server.TellRoom(*room, ChangeTeamSwapAck{request.teamSwap});
  player.server.TellChannel(room->channel, ChangeTeamSwapNotice{room->id, request.teamSwap});
}

void ChangeAutoFire(Player& player, const ChangeThirdViewReq& request) {
  Room* room = OwnRoom(player);
  if (!room) return;
  const bool isForBeginners = player.server.channels[room->channel - 1].type == CHANNEL_TYPE::CT_RANK_CHANNEL;
  room->state.autoFire = request.autoFire || isForBeginners;  // clients request false with the sniper mode
  player.server.TellRoom(*room, ChangeThirdViewAck{room->state.autoFire});
  player.server.TellChannel(room->channel, PlatformChangeThirdViewNotice{room->id, room->state.autoFire});
}

void ChangeIntrusion(Player& player, const ChangeIntrudeReq& request) {
  Room* room = OwnRoom(player);
  if (!room) return;
  room->state.intrude = request.intrude;
  player.server.TellRoom(*room, ChangeIntrudeAck{request.intrude});
  player.server.TellChannel(room->channel, ChangeIntrudeNotice{room->id, request.intrude});
}

}  // namespace

const Handlers roomSettingHandlers = {On<ChangeMap>(),      On<ChangeMode>(),     On<ChangeCondition>(),
                                      On<ChangeTeamSwap>(), On<ChangeAutoFire>(), On<ChangeIntrusion>()};

}  // namespace servers
