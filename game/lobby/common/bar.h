#pragma once
#include "game/common/ui/ui_manager.h"
#include "messages/packet.h"

// What screens and handlers use of the lobby bar, without including LobbyTopUI.

// Closes a lobby screen the way the back button does.
void StepBack(UIBase& screen);

// Runs a routine on the bar, which is always there: closing other screens doesn't stop it. While the lobby loads, the
// routine waits for the bar to open.
RoutineHandle RunInLobby(Routine routine);

// The same for a request that players may repeat after a timeout, but that servers must not receive twice. While its
// reply may still arrive, repeating the request only waits for that reply.
void RunOnceInLobby(const std::string& request, Routine routine);

// Sends such a request. The reply's handler does the rest.
void AskOnceInLobby(const Packet& request, uint16_t reply);
template <class Reply, class Request>
void AskOnceInLobby(const Request& request) {
  AskOnceInLobby(Pack(request), Reply::id);
}

// For a screen that opens with a server's reply: sends the request, and shows the spinner until the screen opens.
void ChooseScreen(const ScreenName& screen, const Packet& request);
template <class T, class Request>
void ChooseScreen(const Request& request) {
  ChooseScreen(ScreenOf<T>(), Pack(request));
}
// Whether the player is waiting for this screen to open. If not, the reply is late, or was requested for other reasons.
bool IsAwaited(const ScreenName& screen);
template <class T>
bool IsAwaited() {
  return IsAwaited(ScreenOf<T>());
}
