#pragma once
#include "messages/match.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "servers/app/servers.h"

// Starts a match between Ann and Bob in room 1, which others may join.
inline void BeginDuel(servers::Servers& servers, EGameModeType mode = EGameModeType::MODETYPE_SINGLE) {
  servers.Ask("ann", CreateRoomReq{.mode = mode, .name = "duel", .maxUsers = 4, .intrude = true});
  servers.Ask("bob", EnterRoomReq{"", 1});
  servers.Ask("bob", GameReadyReq{StatusType::Ready});
  servers.Ask("ann", GameStartReq{});
  for (const char* name : {"ann", "bob"}) {
    servers.SendInMatch(name, EnterReq{});
    servers.Ask(name, EndDataLoadingReq{});
  }
  servers.Advance(5);
}
