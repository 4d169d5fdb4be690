// The way of a client into a game server, for tests that begin there.
#pragma once
#include "messages/channels.h"
#include "messages/sign_in.h"
#include "raw_client.h"

inline const std::string elevenLetters = "account-txt", fourLetters = "area", token(43, 'T');

inline uint16_t Port(const servers::Servers& servers, const std::string& setting) {
  return uint16_t(std::stoi(Setting(servers, setting)));
}

// What clients sign in with, who have it from the identity service.
std::string PlatformIdOf(servers::Servers& servers, const std::string& account);

// At the session server, with the serial and the login server that it gave.
struct Visit {
  RawClient client;
  int32_t usn;
  uint16_t loginServer;
};
Visit VisitSessionServer(servers::Servers& servers, const std::string& account);

// Connected to the game server that the session server names, and accepted there.
RawClient ConnectToGame(servers::Servers& servers, const std::string& account, uint16_t server = 0);

// In channel 1.
inline RawClient InLobby(servers::Servers& servers, const std::string& account) {
  RawClient client = ConnectToGame(servers, account);
  if (!client.Ask<EnterChannelAck>(EnterChannelReq{1}).entered) throw std::runtime_error("not let into the channel");
  return client;
}
