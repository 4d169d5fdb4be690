// The match server beside a game server: datagrams in, each to the match that its sender plays.
#pragma once
#include <map>
#include <memory>

#include "messages/doubles.h"
#include "servers/match/match.h"

namespace servers {

class MatchServer {
 public:
  MatchServer(GameServer& server, uint16_t port);
  uint16_t Port() const { return port.Port(); }

  void Start(Room& room);
  Match* Of(const Room& room);
  Match* Of(const Player& player);                        // none: he is in no match
  void Take(const Player& player, const Packet& packet);  // of a bot

 private:
  // Over a line with its troubles.
  void Carry(std::vector<uint8_t> datagram, std::function<void(std::span<const uint8_t>)> deliver);
  void Receive(Datagrams::Sender sender, std::span<const uint8_t> datagram);
  void Hear(Datagrams::Sender sender, std::span<const uint8_t> datagram);
  void Enter(Datagrams::Sender sender, const EnterReq& request);
  void Live();

  GameServer& server;
  Datagrams& port;
  std::map<uint16_t, Match> matches;              // by room
  std::map<Datagrams::Sender, uint16_t> entered;  // users
  std::map<uint16_t, Doubles> doubles;            // of each user
};

}  // namespace servers
