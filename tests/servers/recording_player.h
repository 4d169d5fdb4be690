#pragma once
#include <algorithm>
#include <cmath>

#include "servers/shop/transactions.h"

// A player who records all received messages.
struct RecordingPlayer : servers::Player {
  using Player::Player;
  void Receive(const Packet& packet) override { received.push_back(packet); }
  template <class Message>
  Message Last() const {
    const auto found =
        std::find_if(received.rbegin(), received.rend(), [](auto& packet) { return packet.id == Message::id; });
    return found == received.rend() ? Message{} : Unpack<Message>(found->payload);
  }
  std::vector<Packet> received;
};

// Servers with one account, whose player is signed in.
struct ServerWithPlayer {
  servers::Shared shared;
  servers::GameServer server{shared, 0, "127.0.0.2"};
  servers::Account& account = shared.accounts.ByName("somebody");
  std::shared_ptr<RecordingPlayer> player = std::make_shared<RecordingPlayer>(server);
  explicit ServerWithPlayer(servers::Options options = servers::Options::ForTests(CONTENT_FOLDER))
      : shared(std::move(options)) {
    server.Admit(*player, account);
  }

  template <class Reply, class Request>
  Reply Ask(const Request& request) {
    player->received.clear();
    server.Ask(*player, request);
    return player->Last<Reply>();
  }
};

// Compares how often each prize was drawn with the chances that players are shown.
struct DrawStatistics {
  struct Count {
    double expected = 0, variance = 0;
    int drawn = 0;
  };
  std::map<uint32_t, Count> all;
  void AddChance(uint32_t prize, double chance) {
    all[prize].expected += chance;
    all[prize].variance += chance * (1 - chance);
  }
  void ExpectLikely() const {
    for (auto& [prize, count] : all) {
      EXPECT_GT(count.drawn, 0) << prize;
      EXPECT_LT(std::abs(count.drawn - count.expected), 5 * std::sqrt(count.variance)) << prize << ": " << count.drawn;
    }
  }
};
