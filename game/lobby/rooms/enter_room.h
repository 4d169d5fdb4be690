#pragma once
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/lobby/common/network_lobby.h"
#include "messages/rooms.h"

struct Lobby_EnterRoomUI;

// For the wait after a room has let the player in: true once it is open, or has removed the player again.
inline bool IsEntryOver() { return UIManager::IsOpen<Lobby_EnterRoomUI>() || !UserInfo::Room().room_id; }

// Enters a room. The server first lets the player in and then sends the members; the spinner blocks input until the
// room is open.
template <class Reply, class Request>
Routine EnterRoomRoutine(Request request) {
  Spinner spinner;
  const auto reply = co_await Ask<Reply>(request);
  if (reply && co_await InTime(IsEntryOver)) co_return;  // also if the player was refused
  UserInfo::Room().Init();
  Send(LeaveRoomReq{});  // the server may have let the player in, but its reply got lost
}
template <class Reply, class Request>
void EnterRoom(const Request& request) {
  World::FindComponent<Network_Lobby>()->Run(EnterRoomRoutine<Reply>(request));  // the requesting screen may close
}
