#pragma once
#include "game/ground/data/user_info.h"
#include "game/ground/network/ask.h"
#include "game/lobby/common/network_lobby.h"
#include "messages/rooms.h"

struct Lobby_EnterRoomUI;

// The server lets the player into a room first and tells then who is there. Until the room is open, nothing can be
// pressed.
template <class Reply, class Request>
Routine IntoRoom(Request request) {
  Spinner spinner;
  const auto reply = co_await Ask<Reply>(request);
  const bool refused = reply && !UserInfo::Room().room_id;
  if (refused || (reply && co_await Opened<Lobby_EnterRoomUI>())) co_return;
  Send(LeaveRoomReq{});  // the server may have him there, although he never heard so
}
template <class Reply, class Request>
void GoInto(const Request& request) {
  World::FindComponent<Network_Lobby>()->Run(IntoRoom<Reply>(request));  // the screens that ask may close meanwhile
}
