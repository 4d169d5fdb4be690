#include "game/lobby/common/network_lobby.h"

#include "game/ground/network/game_net.h"
#include "game/ground/network/lost_connection.h"
#include "game/ground/ui/ui_manager.h"

struct Popup_LoadingUI;

COMPONENT(Network_Lobby, Component)

void Network_Lobby::Frame() {
  static const HandlerTable handlers = Handlers::Of(Handlers::Lobby);
  ReciveTCPMessage(*this, handlers);
  NoticeHangUp();
}

// A player waiting in a room sends no requests and would never notice a closed connection.
void Network_Lobby::NoticeHangUp() {
  constexpr double timeout = 5;  // seconds; the server also closes the connection when it sends players elsewhere
  const bool alone =
      GameNet::Instance()->TCP.IsClosedByServer() && !IsChangingServer() && !UIManager::IsOpen<Popup_LoadingUI>();
  if (!alone) heardUntil = Time::now;
  else if (Time::now > heardUntil + timeout) SessionErrorChecker::InputErrorMsg(Lost::HungUp);
}
