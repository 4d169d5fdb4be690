// What clients ask the game server during a match.
#include "messages/match_rounds.h"
#include "servers/match/match_server.h"
#include "servers/match/start.h"
#include "servers/rooms/rooms.h"

namespace servers {

namespace {

void MayEnter(Player& player, const PlatformIngamePossibleCheckReq&) {
  if (!player.room) return;
  if (player.room->Plays(player.id)) return player.Send(PlatformIngamePossibleCheckAck{});
  player.Send(GameEndAck{});  // the client was still loading when the match ended
}

void CheckLatency(Player& player, const PlatformLatencyCheckReq&) { player.Send(PlatformLatencyCheckAck{}); }

void Loaded(Player& player, const EndDataLoadingReq&) {
  if (!player.room || !player.room->Plays(player.id)) return player.Send(EndDataLoadingAck{1});
  if (Match* match = player.server.matchServer->Of(player)) match->Loaded(player);
  else if (player.room->status == Room_Info::Loading) BeginMatch(player.server, *player.room);  // solo training
}

void Exit(Player& player, const ExitGameReq&) {
  if (player.room) LeaveRoom(player);
}

void TellEvent(Player& player, const PlatformGerilaEventInfoReq&) { player.Send(PlatformGerilaEventInfoAck{}); }

}  // namespace

const Handlers matchHandlers = {On<MayEnter>(), On<CheckLatency>(), On<Loaded>(), On<Exit>(), On<TellEvent>()};

}  // namespace servers
