// The match server that belongs to a game server. It passes datagrams to the matches of their senders.
#pragma once
#include <map>
#include <memory>

#include "messages/duplicate_filter.h"
#include "servers/match/match.h"

namespace servers {

class MatchServer {
 public:
  MatchServer(GameServer& server, uint16_t port);
  uint16_t Port() const { return port.Port(); }

  void Start(Room& room);
  Match* Of(const Room& room);
  Match* Of(const Player& player);  // null if the player is in no match
  void Take(const Player& player, const Packet& packet);

 private:
  // Delivers a datagram, subject to simulated network faults.
  void Carry(std::vector<uint8_t> datagram, std::function<void(std::span<const uint8_t>)> deliver);
  void Receive(Datagrams::Sender sender, std::span<const uint8_t> datagram);
  void Handle(Datagrams::Sender sender, std::span<const uint8_t> datagram);
  void Enter(Datagrams::Sender sender, const EnterReq& request);
  void Update();

  GameServer& server;
  Datagrams& port;
  std::map<uint16_t, Match> matches;                     // by room id
  std::map<Datagrams::Sender, uint16_t> entered;         // user ids
  std::map<uint16_t, DuplicateFilter> duplicateFilters;  // by user id
};

}  // namespace servers
