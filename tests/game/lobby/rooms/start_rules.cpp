#include "game/lobby/rooms/start_rules.h"

#include <gtest/gtest.h>

constexpr auto solo = EGameModeType::MODETYPE_SINGLE, team = EGameModeType::MODETYPE_TEAM,
               clans = EGameModeType::MODETYPE_CLAN, deathmatch = EGameModeType::MODETYPE_TEAMSLAYER,
               noSnipers = EGameModeType::MODETYPE_CLAN_SNIPERX, practice = EGameModeType::MODETYPE_TRAINING;

TEST(StartRules, ExplainWhyAMatchCannotStart) {
  constexpr int fine = 0;
  struct Case {
    const char* name;
    EGameModeType mode;
    std::vector<int> ready, waiting;  // positions of the others; the captain is at 0
    int text;
    bool observers = false;
  } cases[] = {
      {"alone", solo, {}, {}, 1957},
      {"alone in practice", practice, {}, {}, fine},
      {"practice with somebody who is not ready", practice, {}, {1}, 1956},
      {"one of two is not ready", solo, {1}, {2}, 1956},
      {"all are ready", solo, {1, 2}, {}, fine},
      {"three against one", team, {2, 4, 1}, {}, 1948},
      {"two against two", team, {2, 1, 3}, {}, fine},
      {"two against one", deathmatch, {1, 3}, {}, fine},
      {"one against three", deathmatch, {1, 3, 5}, {}, 1949},
      {"nobody in blue", team, {2}, {}, 1948},
      {"observers are in no team", team, {1, 13, 15}, {}, fine, true},
      {"the server decides", noSnipers, {}, {1}, fine},
  };
  for (const Case& c : cases) {
    GameRoomData room;
    room.room_type = c.mode;
    room.observer = c.observers;
    room.room_userdata[100] = {.pos = 0, .id = 100, .captain = true};
    for (int pos : c.ready)
      room.room_userdata[uint16_t(pos)] = {.pos = uint8_t(pos), .id = uint16_t(pos), .ready = StatusType::Ready};
    for (int pos : c.waiting) room.room_userdata[uint16_t(pos)] = {.pos = uint8_t(pos), .id = uint16_t(pos)};
    EXPECT_EQ(WhyNotStart(room, 100), c.text) << c.name;
  }
}

TEST(StartRules, LatecomersFillTheSmallerTeam) {
  GameRoomData room;
  room.room_type = team;
  for (uint16_t pos : {0, 2, 4, 1}) room.room_userdata[pos] = {.pos = uint8_t(pos), .id = pos};
  for (auto [seat, text] : {std::pair(6, 1948), {3, 0}}) {
    room.room_userdata[100] = {.pos = uint8_t(seat), .id = 100};
    EXPECT_EQ(WhyNotJoin(room, 100), text) << seat;
  }
  room.room_userdata[100].pos = 6;
  for (auto free : {solo, clans}) {  // modes in which players can't choose their team
    room.room_type = free;
    EXPECT_EQ(WhyNotJoin(room, 100), 0) << int(free);
  }
}

TEST(StartRules, ModesAreOnlyPlayedOnSuitableMaps) {
  constexpr auto event = EGameModeType::MODETYPE_EVENT;
  constexpr uint8_t cargoShip = 58, repairCenter = 57, warehouse = 49;
  const std::tuple<EGameModeType, uint8_t, bool> cases[] = {
      {team, repairCenter, true}, {team, warehouse, false},    {clans, cargoShip, false},     {solo, warehouse, true},
      {event, desertCamp, false}, {event, sniperValley, true}, {deathmatch, cargoShip, true}, {solo, 0, false}};
  for (auto [mode, map, isPlayed] : cases)
    EXPECT_EQ(IsPlayedOn(mode, map), isPlayed) << int(mode) << " on " << int(map);
}
