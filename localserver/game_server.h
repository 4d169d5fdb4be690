// A game server: whoever is connected to it, its channels and its rooms.
#pragma once
#include <string>
#include <vector>

#include "game/messages/records.h"
#include "localserver/connection.h"

namespace localserver {

struct Channel {
  std::string name;
  int32_t type = 0;
};

// Somebody on a game server: a client, or one of the servers' own players.
struct Player : Connection {
  explicit Player(GameServer& server);
  std::string Name() const override;
  bool Admits(uint16_t request) const override { return account || request == XQ_CONNECTION_REQ; }
  void Greet() override;
  void Leave() override;

  GameServer& server;
  Account* account = nullptr;  // none before the connection is accepted
  uint16_t id = 0;             // on this server
  uint8_t channel = 0;         // from 1; 0: in none
};

class GameServer {
 public:
  static constexpr uint16_t mostPlayers = 3900, mostInChannel = 300;

  GameServer(World& world, uint16_t number, std::string address);
  uint16_t Listen(uint16_t port) { return frames.Listen(address, port); }

  uint16_t UsersIn(uint8_t channel) const;
  uint16_t NewId();

  // To everybody for whom it is true.
  template <class Message, class Condition>
  void Tell(const Message& message, Condition concerned) {
    for (Player* player : players) {
      if (concerned(*player)) player->Send(message);
    }
  }

  World& world;
  const uint16_t number;
  const std::string address;
  std::vector<Channel> channels;  // channel 1 first
  std::vector<Player*> players;   // those with an account

 private:
  FrameServer frames;
  uint16_t lastId = 0;
};

std::vector<XQ_SERVER> ListOfServers(const World& world);

// The subjects, each in its file.
extern const Handlers signInHandlers, accountHandlers, channelHandlers;

void SendAccountData(Player& player);  // everything that belongs to the account, which ends the sign-in

}  // namespace localserver
