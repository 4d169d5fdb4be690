// A game server with its players, channels and rooms.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "messages/records.h"
#include "servers/base/allowance.h"
#include "servers/rooms/room.h"
#include "servers/server/connection.h"

namespace servers {

class MatchServer;

struct Channel {
  std::string name;
  CHANNEL_TYPE type = CHANNEL_TYPE::CT_GENERAL;
};
bool HasMode(const Channel& channel, EGameModeType mode);

constexpr size_t maxTextSize = 60 * 4;  // bytes of a text from player to player; no client allows more

// A player on a game server: a client or a bot.
struct Player : Connection {
  explicit Player(GameServer& server);
  std::string Name() const override;
  bool Accepts(uint16_t request) const override { return account || request == XQ_CONNECTION_REQ; }
  size_t MaxRequestSize() const override { return account ? 256 << 10 : Connection::MaxRequestSize(); }
  void OnConnected() override;
  void Leave() override;
  virtual bool FightsWithoutClient() const { return false; }  // in matches, without a client

  GameServer& server;
  TrackedAccount account{shared.accounts};  // null until the connection is accepted
  uint16_t id = 0;                          // unique on this server
  uint8_t channel = 0;                      // from 1; 0 = none
  Room* room = nullptr;
  bool wantsQuickMatch = false;
  uint8_t lastQuickMatchMap = 0;    // 0 = none yet
  std::string firstReceiptHalf;     // first half of a receipt that arrives in two messages
  bool mayReportClanMatch = false;  // may still report hits and assists of a clan match
  std::set<int32_t> reportedWear;   // weapons whose wear was reported since the last match result
  std::set<int32_t> assumedWear;    // weapons that wore out without a report, which may still arrive
  bool isInLobby = false;           // has reached the lobby, so the client can handle chat
  bool isNewcomer = false;          // had no nickname when connecting
  Allowance chatAllowance{2, 20};
};

class GameServer {
 public:
  static constexpr uint16_t maxPlayers = 3900, maxPlayersInChannel = 300;

  GameServer(Shared& shared, uint16_t number, std::string address);
  ~GameServer();
  uint16_t Listen(uint16_t port) { return frames.Listen(address, port); }

  void Admit(Player& player, Account& account);
  Player* FindPlayer(uint16_t id);
  uint16_t UsersIn(uint8_t channel) const;

  template <class Message>
  void TellChannel(uint8_t channel, const Message& message, const Player* except = nullptr) {
    for (Player* player : players)
      if (player->channel == channel && player != except) player->Send(message);
  }
  template <class Message>
  void TellRoom(const Room& room, const Message& message, const Player* except = nullptr) {
    for (Player* player : players)
      if (player->room == &room && player != except) player->Send(message);
  }

  // Handles a bot's request like a client's.
  template <class Request>
  void Ask(Player& player, const Request& request) {
    AskPacket(player, Pack(request));
  }
  void AskPacket(Player& player, const Packet& packet) { frames.Handle(player, packet); }

  Shared& shared;
  const uint16_t number;
  const std::string address;
  std::vector<Channel> channels;  // starting with channel 1
  std::vector<Player*> players;   // only those with an account
  std::map<uint16_t, Room> rooms;
  std::unique_ptr<MatchServer> matchServer;

 private:
  FrameServer frames;
  uint16_t lastId = 0;
};

std::vector<XQ_SERVER> ListOfServers(const Shared& shared);

// Handlers of players' requests. Each feature registers its own at the end of its file:
//   const Handlers roomHandlers = {On<CreateRoom>(), On<EnterRoom>(), ...};
struct Handlers {
  Handlers(std::initializer_list<Handler> list);
  static std::vector<Handler>& All();
};

Player* FindPlayer(Shared& shared, const Person& person);  // on any server; null if offline
Player* FindOnline(Shared& shared, const Person& person);  // also null while the player's client can't handle chat yet
template <class Message>
void Tell(Player* player, const Message& message) {
  if (player) player->Send(message);
}

}  // namespace servers
