#include "game/lobby_protocol/network_lobby.h"
#include "game/messages/identifiers.h"

// Takes what the game server says during a match. What is about other rooms can wait: the lobby asks for it again.
struct Network_Ingame : Component {
  void Frame() override;
};
COMPONENT(Network_Ingame, Component)

void Network_Ingame::Frame() {
  static const Handlers handlers = [] {
    Handlers all = accountHandlers;
    all.insert(roomMemberHandlers.begin(), roomMemberHandlers.end());
    all.insert(*roomHandlers.find(XQ_FORCEDLEAVEROOM_ACK));
    return all;
  }();
  ReciveTCPMessage(*this, handlers);
}
