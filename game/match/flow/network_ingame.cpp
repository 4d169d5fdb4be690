#include "game/match/flow/network_ingame.h"

#include "engine/core/faults.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/flow/ingame.h"

COMPONENT(Network_Ingame, Component)

static bool IsChangingScene() { return LoadSceneManager::instance && LoadSceneManager::instance->isChanging; }

// Handles no messages about other rooms; the lobby requests those again.
void Network_Ingame::Frame() {
  static const HandlerTable handlers = Handlers::Of(Handlers::Match);
  ReciveTCPMessage(*this, handlers);
}

void Network_Ingame::PhysicsStep() {
  auto net = GameNet::Instance();
  if (IsChangingScene() || !Ingame::instance || !net) return;
  Ingame::instance->entry.Watch(float(Time::frame));
  constexpr int maxPackets = 1000;  // keeps a flood of messages from holding up the frame
  for (int count = 0; count < maxPackets; ++count) {
    const auto packet = net->UDP.RecvPacket();
    if (!packet) break;
    if (!duplicates.IsDuplicate(*packet, Time::now)) ReceiveInGameServer(*packet);
  }
}
void Network_Ingame::ReceiveInGameServer(const Packet& packet) {
  static const HandlerTable handlers = Handlers::Of(Handlers::MatchServer);
  if (!Ingame::instance) return;
  Ingame::instance->entry.MessageReceived();
  auto handler = handlers.find(packet.id);
  if (handler == handlers.end()) return;
  try {
    handler->second(packet);
  } catch (const std::exception& fault) {
    Faults::Note(NameOf(IngameProtocol(packet.id)), fault.what());
  }
}

void Network_Ingame::SetLoopback(bool alone) {
  GameNet::Instance()->UDP.LoopBack(alone ? ReceiveInGameServer : std::function<void(const Packet&)>{});
}
void Network_Ingame::DisconnectDedicate() {
  InGameSend::Send(ExitDuringPlayReq{UserInfo::GameID});
  InGameSend::ReadyToSend = false;
}
