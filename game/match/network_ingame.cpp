#include "game/lobby/network_lobby.h"

// Takes what the game server says during a match. What is about other rooms can wait: the lobby asks for it again.
struct Network_Ingame : Component {
  void Frame() override;
};
COMPONENT(Network_Ingame, Component)

void Network_Ingame::Frame() {
  static const HandlerTable handlers = TableOf({accountHandlers, roomMemberHandlers, removalHandlers});
  ReciveTCPMessage(*this, handlers);
}
