#pragma once
#include "game/frame/singleton.h"
#include "game/messages/packet.h"

// The client's connections: one to the session server and then to a game server, one to the match server.
struct NetContent {
  ENUM_IN(eServerType, int, Unknown, LobbyServer, GameServer, SessionServer, LoginServer)
};

// Sends a message on the lobby connection and notes its name in the log; nothing happens while there is none.
void SendPacket(const Packet& packet);
template <class Message>
void Send(const Message& message) {
  SendPacket(Pack(message));
}
