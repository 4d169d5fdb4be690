#pragma once
#include "game/messages/match.h"
#include "game/messages/match_rounds.h"
#include "game/messages/match_start.h"
#include "game/messages/rooms.h"
#include "localserver/app/servers.h"

// Ann and Bob shoot at each other, in room 1, which others may join.
inline void BeginDuel(localserver::Servers& servers, EGameModeType mode = EGameModeType::MODETYPE_SINGLE) {
  servers.Ask("ann", CreateRoomReq{.mode = mode, .name = "duel", .maxUsers = 4, .intrude = true});
  servers.Ask("bob", EnterRoomReq{"", 1});
  servers.Ask("bob", GameReadyReq{StatusType::Ready});
  servers.Ask("ann", GameStartReq{});
  for (const char* name : {"ann", "bob"}) {
    servers.Fight(name, EnterReq{});
    servers.Ask(name, EndDataLoadingReq{});
  }
  servers.Advance(5);
}
