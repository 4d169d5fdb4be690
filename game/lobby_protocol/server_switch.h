#pragma once
#include <set>
#include <string>

#include "game/messages/channels.h"
#include "game/messages/login.h"
#include "game/network/awaited_answer.h"

// The way from one game server to another: out of the channel, to the session server with the time that the old game
// server gave, and into the first free channel of the new one, which tells everything about the account again.
class ServerSwitch {
 public:
  void Begin(const XQ_SERVER& server);
  bool IsUnderWay() const { return underWay; }
  void Frame();

  void ChannelLeft();
  void AddressKnown(const UserGameServerIpAck& reply);
  void ServerLeft(const ExitGameServerAck& reply);
  void SessionServerGreets(const ConnectAck& reply);
  void ReloginAnswered(const ReloginAck& reply);
  void GameServerGreets(const ConnectionAcceptAck& reply);
  void Connected(const ConnectionAck& reply);
  void UserDataAnswered(const SendUserDataAck& reply);
  void Arrived(uint16_t notice);  // when all are there, it goes on
  void MessengerAnswered(const MessengerExLoginAck& reply);
  void ChooseChannel(const std::vector<XQ_CHANNEL>& channels);
  void ChannelAnswered(bool entered);

 private:
  void Fail(int why);
  bool underWay = false;
  XQ_SERVER server;
  std::string address;
  std::set<uint16_t> arrived;
  AwaitedAnswer answer;
};
