/*
 * Helpers for tests that talk to a GameServer without a network. Listener keeps the packets sent
 * to a player, OnServer signs one in and returns the last reply of a type, and Tallies compares
 * draws with the chances told.
 */
#pragma once
#include <algorithm>
#include <cmath>

#include "servers/shop/giving.h"

// A player who records all received messages.
struct Listener : servers::Player {
  using Player::Player;
  void Receive(const Packet& packet) override { heard.push_back(packet); }
  // Searches from the newest packet back. Without a match it returns an empty Message, so a
  // missing reply looks like one with default values.
  template <class Message>
  Message Last() const {
    const auto found =
        std::find_if(heard.rbegin(), heard.rend(), [](auto& packet) { return packet.id == Message::id; });
    return found == heard.rend() ? Message{} : Unpack<Message>(found->payload);
  }
  std::vector<Packet> heard;
};

// Servers with one account, whose player is signed in.
struct OnServer {
  servers::Shared shared;
  servers::GameServer server{shared, 0, "127.0.0.2"};
  servers::Account& account = shared.accounts.ByName("somebody");
  std::shared_ptr<Listener> player = std::make_shared<Listener>(server);
  explicit OnServer(servers::Options options = servers::Options::ForTests(CONTENT_FOLDER))
      : shared(std::move(options)) {
    server.Admit(*player, account);
  }

  template <class Reply, class Request>
  Reply Ask(const Request& request) {
    player->heard.clear();
    server.Ask(*player, request);
    return player->Last<Reply>();
  }
};

// Compares how often each prize was drawn with the chances that players are shown.
struct Tallies {
  struct Tally {
    double told = 0, variance = 0;
    int drawn = 0;
  };
  std::map<uint32_t, Tally> all;
  void Tell(uint32_t thing, double chance) {
    all[thing].told += chance;
    all[thing].variance += chance * (1 - chance);
  }
  void Expect() const {
    for (auto& [thing, tally] : all) {
      EXPECT_GT(tally.drawn, 0) << thing;
      // Allows five standard deviations: 1000 draws at 0.1 tell 100 with a variance of 90, so up
      // to 47 more or fewer pass.
      EXPECT_LT(std::abs(tally.drawn - tally.told), 5 * std::sqrt(tally.variance)) << thing << ": " << tally.drawn;
    }
  }
};
