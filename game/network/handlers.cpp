#include "game/network/handlers.h"

#include "game/messages/identifiers.h"
#include "game/network/ask.h"

void ReciveTCPMessage(Component& receiver, const Handlers& handlers) {
  auto net = GameNet::Instance();
  for (size_t left = net ? net->TCP.Waiting() : 0; left > 0; --left) {  // a quick server may answer while we are here
    const auto packet = net->TCP.RecvPacket();
    if (!packet) return;
    const std::string name = NameOf(packet->id);
    auto handler = handlers.find(packet->id);
    if (handler != handlers.end()) World::Guard(receiver, name.c_str(), [&] { handler->second(receiver, *packet); });
    if (!Expected::Hear(*packet) && handler == handlers.end()) Log::Once(name + ": nobody handles it in this scene");
  }
}
