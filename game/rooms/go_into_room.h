#pragma once
#include "game/lobby/network_lobby.h"
#include "game/messages/rooms.h"
#include "game/network/ask.h"

// The server lets the player into a room first and tells then who is there. Until the room is open, nothing can be
// pressed.
template <class Reply, class Request>
Routine IntoRoom(Request request) {
  Spinner spinner;
  const auto reply = co_await Ask<Reply>(request);
  if (reply && reply->result == 0) co_await InTime([] { return UIManager::IsOpen(eUItype::Lobby_EnterRoomUI); });
}
template <class Reply, class Request>
void GoInto(const Request& request) {
  World::FindComponent<Network_Lobby>()->Run(IntoRoom<Reply>(request));  // the screens that ask may close meanwhile
}
