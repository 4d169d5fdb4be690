#include "game/lobby/network_lobby.h"

#include "game/network/game_net.h"
#include "game/scenes/load_scene_manager.h"

COMPONENT(Network_Lobby, Component)

void Network_Lobby::Frame() {
  static const HandlerTable handlers =
      TableOf({accountHandlers, accountNoticeHandlers, channelHandlers, serverHandlers, homeHandlers,
               channelUserHandlers, roomListHandlers, roomHandlers, roomMemberHandlers, roomOrderHandlers,
               roomSettingHandlers, matchMemberHandlers, matchStartHandlers});
  ReciveTCPMessage(*this, handlers);
}

void Network_Lobby::BackToTitle(bool isOK) {
  if (!isOK) return;
  GameNet::Instance()->TCP.Disconnect();
  LoadSceneManager::instance->LoadScene(eSceneType::Title);
}
