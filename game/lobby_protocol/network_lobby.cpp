#include "game/lobby_protocol/network_lobby.h"

#include "game/frame/load_scene_manager.h"
#include "game/network/game_net.h"

COMPONENT(Network_Lobby, Component)

static Handlers AllSubjects() {
  Handlers all;
  for (const Handlers* subject : {&accountHandlers, &channelHandlers, &serverHandlers, &homeHandlers, &channelUserHandlers,
                                  &roomListHandlers, &roomHandlers, &roomMemberHandlers, &roomSettingHandlers, &matchStartHandlers})
    all.insert(subject->begin(), subject->end());
  return all;
}

void Network_Lobby::Frame() {
  static const Handlers handlers = AllSubjects();
  ReciveTCPMessage(*this, handlers);
}

void Network_Lobby::BackToTitle(bool isOK) {
  if (!isOK) return;
  GameNet::Instance()->TCP.Disconnect();
  LoadSceneManager::instance->LoadScene(eSceneType::Title);
}
