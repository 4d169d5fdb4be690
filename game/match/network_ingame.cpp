#include "game/match/network_ingame.h"

#include "game/lobby/network_lobby.h"

COMPONENT(Network_Ingame, Component)

// What is about other rooms can wait: the lobby asks for it again.
void Network_Ingame::Frame() {
  static const HandlerTable handlers = TableOf({accountHandlers, roomMemberHandlers, removalHandlers});
  ReciveTCPMessage(*this, handlers);
}
