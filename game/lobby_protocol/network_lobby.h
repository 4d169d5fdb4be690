#pragma once
#include "game/lobby_protocol/server_switch.h"
#include "game/network/handlers.h"

// Takes what the game server says while the player is in the lobby. It is handled subject by subject; each has a file and
// a table of its own.
struct Network_Lobby : Component {
  static inline std::string Restore;   // what an item was asked to change, until the server agrees
  static void BackToTitle(bool isOK);  // the answer to boxes from which there is no other way on

  ServerSwitch serverSwitch;
  void Frame() override;
};

extern const Handlers accountHandlers, channelHandlers, serverHandlers, homeHandlers, channelUserHandlers, roomListHandlers, roomHandlers,
    roomMemberHandlers, roomSettingHandlers, matchStartHandlers;
