#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/app/console.h"
#include "fuzzing_server.h"
#include "game/common/network/game_net.h"
#include "messages/identifiers.h"
#include "online_game.h"

// FUZZ_SEQUENCES=1000 FUZZ_FROM=5000 sends more sequences at each point, from that seed on; FUZZ_LENGTH is the length
// of each in packets.
static uint64_t FromEnvironment(const char* name, uint64_t fallback) {
  const char* value = std::getenv(name);
  return value ? std::strtoull(value, nullptr, 10) : fallback;
}

// Covers the way into the lobby, the lobby itself, and the change to another server: whenever something new has
// arrived, a copy of the client receives random sequences of packets.
TEST(FuzzingServer, CannotBreakTheClient) {
  const uint64_t count = FromEnvironment("FUZZ_SEQUENCES", 1);
  uint64_t next = FromEnvironment("FUZZ_FROM", 1);
  const int length = int(FromEnvironment("FUZZ_LENGTH", 200));
  FuzzingServer server;
  std::string last = "nothing";
  NetContent::onReceived = [&](const Packet& packet) {
    server.Record(packet);
    last = NameOf(packet.id);
  };
  OnlineGame game;
  auto fuzz = [&] {
    for (const uint64_t end = next + count; next < end; ++next)
      EXPECT_EQ(server.Send(next, length), "") << "sequence " << next << ", after " << last;
  };
  auto fuzzUntil = [&](const std::string& shown) {
    size_t known = 0;
    EXPECT_TRUE(game.Until([&] {
      if (std::exchange(known, server.RecordedCount()) != server.RecordedCount()) fuzz();
      return Console::Run("expect " + shown + " 0") == "ok";
    })) << shown;
  };

  game.SignIn("newcomer");
  game.Start();
  fuzzUntil("Popup_Create_Nickname");
  game.ReturnToTitle();
  game.SignIn("veteran");
  game.Start();
  fuzzUntil("ServerText");
  for (const auto& [way, screen] : {std::pair("press event", "Lobby_EventPageUI"),
                                    {"press event\nwait 30\npress supply_box", "open_box"},
                                    {"press battle_pass", "Lobby_BattlePass"},
                                    {"press letters", "LobbyMailUI"},
                                    {"press shop", "CapsuleShopUI/draw"},
                                    {"press shop\nwait 60\npress weapons", "WeaponItemObj[0]"},
                                    {"press inventory", "InventoryUI"},
                                    {"press card", "Popup_UserProfileUI"},
                                    {"press menu\nwait 20\npress friends", "LobbyFriendsUI"},
                                    {"press menu\nwait 20\npress clan", "LobbyClanUI"},
                                    {"press menu\nwait 20\npress ranking", "RankingUI"},
                                    {"press menu\nwait 20\npress emblems", "EmbleUI"}}) {
    game.Do(std::string("wait 30\n") + way);
    fuzzUntil(screen);
    fuzz();  // now that it is open
    game.Do("wait 10\nkey back\nwait 60");
  }
  game.Do("press ServerText");
  fuzzUntil("ServerSelectUI");
  game.Do("press ServerOBJ[1]\npress enter");
  fuzzUntil("ChannelText");
  game.Do("press ChannelText");
  fuzzUntil("ChannelSelectUI");
  game.Do("press ChannelSelectUI/enter\nexpect rooms 5\npress rooms");
  fuzzUntil("Lobby_WaitingRoomUI/create");
  game.Do("wait 30\npress Lobby_WaitingRoomUI/create\npress Popup_CreateRoomUI/create");
  fuzzUntil("Lobby_EnterRoomUI/startButton");
}
