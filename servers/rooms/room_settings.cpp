// Settings that the captain changes. All members are notified, and the channel, too, if the room list shows the
// setting.
#include "messages/channels.h"
#include "messages/rooms.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {

// The player's room; null unless the player is its captain and no match is running. Captains on a slow connection may
// have left or started the match before the request arrives, or chosen another mode than the one they still see.
Room* OwnRoom(Player& player) {
  if (!player.room) return nullptr;
  if (!player.room->IsCaptain(player.id)) player.Complain("may not change a room");
  else if (player.room->status == Room_Info::Waiting) return player.room;
  return nullptr;
}

// Clients request these changes as well, but the captain may start the match before that.
void FitToMode(GameServer& server, Room& room) {
  UserListInRoomAck& state = room.state;
  if (!IsPlayedOn(state.room_type, state.map)) {
    state.map = DefaultMap(state.room_type);
    server.TellRoom(room, ChangeMapNotice{state.map});
  }
  if (state.room_type != EGameModeType::MODETYPE_SNIPER) return;
  for (XQ_GAMEROOM_USERINFO& member : state.members)  // they may need other weapons
    if (!member.captain && member.ready == StatusType::Ready) {
      member.ready = StatusType::None;
      server.TellRoom(room, GameReadyNotice{member.id, member.ready});
    }
}

void ChangeMap(Player& player, const ChangeGameMapReq& request) {
  if (player.room && !player.room->IsCaptain(player.id)) return;  // all clients ask if a map doesn't fit the mode
  Room* room = OwnRoom(player);
  if (!room || !IsValidMap(room->state.room_type, request.map)) return;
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
  FitToMode(player.server, *room);
}

void ChangeCondition(Player& player, const ChangeVictoryConditionReq& request) {
  Room* room = OwnRoom(player);
  if (!room || !IsValidCondition(room->state.room_type, request.condition)) return;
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
