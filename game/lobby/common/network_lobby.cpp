#include "game/lobby/common/network_lobby.h"

#include "game/common/network/game_net.h"
#include "game/common/network/lost_connection.h"
#include "game/common/ui/ui_manager.h"

struct Popup_LoadingUI;

COMPONENT(Network_Lobby, Component)

void Network_Lobby::Frame() {
  static const HandlerTable handlers = Handlers::Of(Handlers::Lobby);
  ReciveTCPMessage(*this, handlers);
  DetectHangUp();
}

// A player waiting in a room sends no requests and would never notice a closed connection.
void Network_Lobby::DetectHangUp() {
  constexpr double timeout = 5;  // seconds; the server also closes the connection when it sends players elsewhere
  const bool isClosed =
      GameNet::Instance()->TCP.IsClosedByServer() && !IsChangingServer() && !UIManager::IsOpen<Popup_LoadingUI>();
  if (!isClosed) connectedUntil = Time::now;
  else if (Time::now > connectedUntil + timeout) SessionErrorChecker::InputErrorMsg(ConnectionLoss::ClosedByServer);
}
