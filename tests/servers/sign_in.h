// Signs clients in to a game server, for tests that begin there.
#pragma once
#include "messages/channels.h"
#include "messages/sign_in.h"
#include "raw_client.h"

inline const std::string elevenLetters = "account-txt", fourLetters = "area", token(43, 'T');

inline uint16_t Port(const servers::Servers& servers, const std::string& setting) {
  return uint16_t(std::stoi(Setting(servers, setting)));
}

// The account's id for signing in, which clients get from the identity service.
std::string PlatformIdOf(servers::Servers& servers, const std::string& account);

// A connection to the session server, with the serial and the login server that it assigned.
struct Visit {
  RawClient client;
  int32_t usn;
  uint16_t loginServer;
};
Visit VisitSessionServer(servers::Servers& servers, const std::string& account);

// A client that the game server has accepted.
RawClient ConnectToGame(servers::Servers& servers, const std::string& account, uint16_t server = 0);

// A client in channel 1.
inline RawClient InLobby(servers::Servers& servers, const std::string& account) {
  RawClient client = ConnectToGame(servers, account);
  if (!client.Ask<EnterChannelAck>(EnterChannelReq{1}).entered) throw std::runtime_error("not let into the channel");
  return client;
}
