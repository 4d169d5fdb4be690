// What clients ask the game server while they play.
#include <algorithm>

#include "game/messages/inventory.h"
#include "game/messages/match_rounds.h"
#include "localserver/giving.h"
#include "localserver/match/match_server.h"

namespace localserver {

namespace {

void MayEnter(Player& player, const PlatformIngamePossibleCheckReq&) {
  if (player.room && player.room->Plays(player.id)) player.Send(PlatformIngamePossibleCheckAck{});  // else it is over
}

void Loaded(Player& player, const EndDataLoadingReq&) {
  if (!player.room || !player.room->Plays(player.id)) return player.Send(EndDataLoadingAck{1});
  if (Match* match = player.server.matchServer->Of(player)) match->Loaded(player);
  else if (player.room->status == Room_Info::Loading) BeginMatch(player.server, *player.room);  // he trains alone
}

void Exit(Player& player, const ExitGameReq&) {
  if (player.room) LeaveRoom(player);
}

void TellEvent(Player& player, const PlatformGerilaEventInfoReq&) { player.Send(PlatformGerilaEventInfoAck{}); }

void WearOut(Player& player, const SaveEquipDurationInDbReq& request) {
  constexpr uint16_t most = 1000;
  for (const Wear& worn : request.items) {
    XQ_ITEM* item = player.account->FindItem(worn.item);
    if (!item || worn.wear > most) return player.Complain("wears out what it doesn't have");
    item->duration = DurationAfter(item->duration, worn.wear,
                                   IsLastMain(player.world, *player.account, *item));  // as its client does
  }
}

void Ignore(Player&, const SupplyBoxKeyReq&) {}  // there are no boxes yet

}  // namespace

const Handlers matchHandlers = {On<MayEnter>(), On<Loaded>(), On<Exit>(), On<TellEvent>(), On<WearOut>(), On<Ignore>()};

}  // namespace localserver
