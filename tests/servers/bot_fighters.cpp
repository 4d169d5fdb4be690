#include "servers/match/bot_fighter.h"

#include <gtest/gtest.h>

#include <glm/geometric.hpp>

#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "servers/match/match_server.h"
#include "servers/match/start.h"
#include "servers/rooms/room.h"
#include "servers/rooms/rooms.h"
#include "sign_in.h"

using namespace servers;

// On every map the bots find each other, stay on the navigation graph, and only shoot at enemies in sight. None of them
// stays in one place, or walks through another one.
TEST(BotFighters, FindAndFightEachOtherOnEveryMap) {
  for (int map : {2, 4, 5, 18, 27, 49, 57, 58, 59, 60, 61}) {
    SCOPED_TRACE(map);
    const NavigationGraph navigation(CONTENT_FOLDER, map);
    ASSERT_GT(navigation.Count(), 300);
    std::vector<std::unique_ptr<BotFighter>> all;
    int shots = 0, hits = 0;
    for (uint16_t user = 0; user < 6; ++user) {
      all.push_back(
          std::make_unique<BotFighter>(navigation, user, nullptr, BotSkill{}, [&, user](const Packet& packet) {
            if (packet.id != uint16_t(FireReq::id)) return;
            const ShotHit hit = Unpack<FireReq>(packet.payload).hits.at(0);
            ++shots;
            if (hit.damage == -1) return;
            ++hits;
            EXPECT_TRUE(
                navigation.Sees(navigation.Nearest(all[user]->At()), navigation.Nearest(all[hit.victim]->At())));
          }));
      all.back()->Spawn(navigation.SpawnPoint(NavigationGraph::Alone, user));
    }
    struct Stand {
      glm::vec3 at{0};
      int since = 0;
    };
    std::map<uint16_t, Stand> stands;
    int longest = 0, inOnePlace = 0;  // tenths of a second
    for (int tick = 0; tick < 1200; ++tick) {
      for (uint16_t user = 0; user < all.size(); ++user) {
        std::vector<BotFighter::Enemy> enemies;
        std::vector<glm::vec3> places;
        for (uint16_t other = 0; other < all.size(); ++other) {
          if (other == user) continue;
          enemies.push_back({other, all[other]->At(), navigation.Nearest(all[other]->At()), true});
          places.push_back(all[other]->At());
          inOnePlace += glm::distance(places.back(), all[user]->At()) < .5f;
        }
        all[user]->SetNearby(places);
        const glm::vec3 before = all[user]->At();
        all[user]->Update(enemies, .1f);
        const glm::vec3 now = all[user]->At();
        EXPECT_LT(glm::length(now - before), .6f);
        EXPECT_LT(glm::length(now - navigation.At(navigation.Nearest(now))), 2.5f);
        if (glm::distance(now, stands[user].at) > 1.5f) stands[user] = {now, tick};
        longest = std::max(longest, tick - stands[user].since);
      }
    }
    EXPECT_LT(longest, 150);
    EXPECT_LT(inOnePlace, 25);
    EXPECT_GT(hits, 5);
    EXPECT_LT(hits, shots / 3);
  }
}

TEST(BotFighters, GuardAGoalWithinSight) {
  const NavigationGraph navigation(CONTENT_FOLDER, 57);
  const glm::vec3 bomb = navigation.FindGoal(NavigationGraph::Goal::Bomb, 2)->at;
  BotFighter bot(navigation, 1, nullptr, BotSkill{}, [](const Packet&) {});
  bot.Spawn(navigation.SpawnPoint(NavigationGraph::Blue, 0));
  bot.Guard(bomb);
  for (int tick = 0; tick < 300 && bot.IsSent(); ++tick) bot.Update({}, .1f);
  EXPECT_FALSE(bot.IsSent()) << "later it looks for another place";
  EXPECT_LT(glm::distance(bot.At(), bomb), 15);
  EXPECT_TRUE(navigation.Sees(navigation.Nearest(bot.At()), navigation.Nearest(bomb)));
}

// An enemy shoots from behind while the bot walks. The bot only turns round if it is hit.
TEST(BotFighters, TurnToAttackersBehindThem) {
  const NavigationGraph navigation(CONTENT_FOLDER, 57);
  for (const bool isHit : {false, true}) {
    int shots = 0;
    BotFighter bot(navigation, 1, nullptr, BotSkill{},
                   [&](const Packet& packet) { shots += packet.id == uint16_t(FireReq::id); });
    bot.Spawn(navigation.SpawnPoint(NavigationGraph::Red, 0));
    bot.Send({navigation.SpawnPoint(NavigationGraph::Blue, 0), 1, [] {}});
    const glm::vec3 start = bot.At();
    for (int tick = 0; tick < 10; ++tick) bot.Update({}, .1f);
    if (isHit) bot.OnHit(7);
    for (int tick = 0; tick < 20; ++tick) bot.Update({{7, start, navigation.Nearest(start)}}, .1f);
    EXPECT_EQ(shots > 0, isHit);
  }
}

TEST(BotFighters, ReloadWhenTheMagazineIsEmpty) {
  const NavigationGraph navigation(CONTENT_FOLDER, 57);
  const WeaponRow rifle{.group = WeaponGroup::Sniper, .damage = 1, .shotsAMinute = 60, .rounds = 5};
  int shots = 0, most = 0;
  BotFighter bot(navigation, 1, &rifle, BotSkill{}, [&](const Packet& packet) {
    if (packet.id == uint16_t(FireReq::id)) most = std::max(most, ++shots);
    if (packet.id == uint16_t(InputReq::id)) shots = 0;
  });
  bot.Spawn(navigation.SpawnPoint(NavigationGraph::Red, 0));
  const glm::vec3 ahead = navigation.At(navigation.Next(navigation.Nearest(bot.At())).at(0));
  for (int tick = 0; tick < 600; ++tick) bot.Update({{7, ahead, navigation.Nearest(ahead)}}, .1f);
  EXPECT_EQ(most, 5);
}

// With an idle client in the match, bots fight for the bomb, the boat and the loot.
TEST(BotFighters, PlayMissions) {
  for (uint8_t map : {57, 5, 18}) {
    SCOPED_TRACE(int(map));
    Options options = Options::ForTests(CONTENT_FOLDER);
    options.bots = true;
    Servers servers(options);
    RawClient ann = InLobby(servers, "ann");
    ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_TEAM, .name = "war", .maxUsers = 8});
    ann.Send(ChangeGameMapReq{map});
    ann.Ask<UserLocationAck>(UserLocationReq{1});
    servers.Advance(20);
    ASSERT_TRUE(ann.Ask<GameStartAck>(GameStartReq{}).started);
    ann.Send(EndDataLoadingReq{});
    int wins[2] = {};
    for (int seconds = 0; seconds < 600; ++seconds) {
      servers.Advance(1);
      while (const auto round = ann.Receive<EndGameRoundReq>(1)) wins[size_t(round->winner) % 2]++;
    }
    EXPECT_GE(wins[0], 1) << "red must win by the mission, as ann (blue) is idle";
  }
}

// Ann's match with bots. She is still loading when it begins; Eve is in it.
struct WithBots {
  static Options Filled() {
    Options options = Options::ForTests(CONTENT_FOLDER);
    options.bots = true;
    return options;
  }
  explicit WithBots(EGameModeType mode, uint8_t map = 0) {
    const uint16_t room = ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = mode, .name = "war", .maxUsers = 8}).room;
    if (map) ann.Send(ChangeGameMapReq{map});
    servers.Ask("eve", EnterRoomReq{"", room});
    servers.Ask("eve", GameReadyReq{StatusType::Ready});
    ann.Ask<UserLocationAck>(UserLocationReq{1});
    servers.Advance(20);
    EXPECT_TRUE(ann.Ask<GameStartAck>(GameStartReq{}).started);
    begun = *servers.FindRoom(room);
    eve = begun.state.members.at(1).id;
    servers.SendInMatch("eve", EnterReq{});
    servers.Ask("eve", EndDataLoadingReq{});
    servers.Advance(20);  // until the others start without ann
    servers.TakeReceivedInMatch("eve");
  }

  Servers servers{Filled()};
  RawClient ann = InLobby(servers, "ann");
  Room begun;
  uint16_t eve = 0;
};

TEST(BotFighters, OnlyUseWeaponsOfTheMode) {
  struct {
    EGameModeType mode;
    bool shoots, throws;
  } const cases[] = {{EGameModeType::MODETYPE_EVENT, false, true}, {EGameModeType::MODETYPE_SNIPER, true, false}};
  for (const auto& [mode, shoots, throws] : cases) {
    SCOPED_TRACE(int(mode));
    constexpr uint8_t rooms = 18;  // a map where players meet within a throw's distance
    WithBots match(mode, rooms);
    std::map<int, int> received;
    for (int second = 0; second < 500; ++second) {
      match.servers.Advance(1);
      for (const Packet& packet : match.servers.TakeReceivedInMatch("eve")) ++received[packet.id];
    }
    EXPECT_EQ(received[int(FireAck::id)] > 0, shoots);
    EXPECT_EQ(received[int(BombAck::id)] > 0, throws);
    EXPECT_GT(received[int(KillInfoAck::id)], 2);
    constexpr int maxInFlight = 4;
    EXPECT_GE(received[int(BombAck::id)] + maxInFlight, received[int(ThrowGrenadeAck::id)])
        << "grenades explode even if their thrower has died";
  }
}

// A player who stands in the middle of a fight is shot at, unless there is smoke around her.
TEST(BotFighters, DoNotSeeThroughSmoke) {
  for (const bool smokes : {false, true}) {
    SCOPED_TRACE(smokes);
    WithBots match(EGameModeType::MODETYPE_TEAM);
    auto& [servers, ann, begun, eve] = match;
    const NavigationGraph navigation(CONTENT_FOLDER, begun.state.map);
    const glm::vec3 at = navigation.At(navigation.Nearest({0, 0, 0}));
    int hits = 0;
    for (int second = 0; second < 180; ++second) {
      servers.SendInMatch("eve", MoveReq{eve, at});
      if (smokes && second % 10 == 0)
        servers.SendInMatch("eve", BombReq{.user = eve, .type = int32_t(GrenadeType::Smoke), .at = at});
      servers.Advance(1);
      for (const Packet& packet : servers.TakeReceivedInMatch("eve")) {
        if (packet.id != uint16_t(FireAck::id)) continue;
        for (const ShotHit& hit : Unpack<FireAck>(packet.payload).hits)
          hits += hit.victim == eve && glm::distance(hit.point, at) < 3;
      }
    }
    EXPECT_EQ(hits > 0, !smokes) << hits;
  }
}

// Ann stands idle and loses, so the next bots that she meets are weaker.
TEST(BotFighters, GetWeakerAfterAPlayerHasLost) {
  struct Bot : Player {
    using Player::Player;
    bool FightsWithoutClient() const override { return true; }
  };
  Shared shared(Options::ForTests(CONTENT_FOLDER));
  GameServer& server = *shared.gameServers[0];
  const auto ann = std::make_shared<Player>(server);
  const auto bot = std::make_shared<Bot>(server);
  shared.network.Start();
  const float before = shared.network.Ask([&] {
    Room& room = MakeRoom(server, 1, {.mode = EGameModeType::MODETYPE_SINGLE, .name = "duel", .maxUsers = 2});
    server.Admit(*ann, shared.accounts.ByName("ann"));
    server.Admit(*bot, shared.accounts.ByName("bot"));
    Join(*ann, room);
    Join(*bot, room);
    StartMatch(server, room);
    server.matchServer->Of(*ann)->Enter(ann->id, [](const Packet&) {});
    server.Ask(*ann, EndDataLoadingReq{});
    return ann->account->botLevel;
  });
  for (int minute = 0; minute < 11 && ann->room->status != Room_Info::Waiting; ++minute) shared.network.Advance(60);
  shared.network.Stop();
  EXPECT_LT(ann->account->botLevel, before);
}
