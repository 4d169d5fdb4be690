#include <gtest/gtest.h>

#include <cstdlib>

#include "game/network/game_net.h"
#include "online_game.h"
#include "rude_server.h"

// RUDE_SEQUENCES=100000 RUDE_FROM=5000 tell more of them; each is a thousand packets.
static uint64_t Told(const char* name, uint64_t otherwise) {
  const char* value = std::getenv(name);
  return value ? std::strtoull(value, nullptr, 10) : otherwise;
}

TEST(RudeServer, CannotBreakTheClient) {
  std::vector<Packet> heard;
  NetContent::heard = [&](const Packet& packet) { heard.push_back(packet); };
  OnlineGame game;
  const uint64_t from = Told("RUDE_FROM", 1), count = Told("RUDE_SEQUENCES", 12);
  auto tell = [&](const char* where) {
    const RudeServer server(heard);
    for (uint64_t number = from; number < from + count; ++number)
      EXPECT_EQ(server.Tell(number, 1000), "") << where << ", sequence " << number;
  };
  game.EnterLobby("veteran");
  game.Do("wait 60");
  tell("in the lobby");
  game.ReturnToTitle();
  tell("at the sign-in");
}
