// The bots and their habits.
#pragma once
#include <cstdint>

#include "messages/rooms.h"

namespace servers {

// Describes the bots as plain data for the Bots class. Its constructor walks the table once and
// creates a bot for each row whose `server` equals the number of its GameServer; the bot then
// keeps a reference to its row. A title in `room` makes it a host, a title in `onlyRoom` ties it
// to one room, and a bot with neither looks for rooms with clients.
constexpr int32_t philippines = 1, thailand = 2;
constexpr uint8_t general = 1, beginners = 11;  // the channels that clients enter first, depending on their rank
// ChooseChannel sends bots that host no room here while a client of their clan is in this channel.
constexpr uint8_t clans = 13;

// Rows set the fields with designated initializers, which C++ accepts only in the order of
// declaration, so moving a field can break rows.
struct Habits {
  const char* nickname;
  // Copied only to an account without matches on record, so a later edit doesn't reach a bot that
  // has some. The same goes for `clan`.
  int32_t country = thailand;
  const char* room = nullptr;  // title of the room that the bot hosts
  EGameModeType mode = EGameModeType::MODETYPE_SINGLE;
  // WantedBots derives the number of joining bots from a room's seats: 16 seats give max(3, 16 / 2
  // - 1) = 7, and 8 seats give 3.
  uint8_t maxMembers = 8;
  // CreateOwnRoom makes a std::string of it, so it must not be null.
  const char* password = "";
  // Compared exactly with room titles, in place of the WantsCompany check, so the bot also enters
  // a room without a client.
  const char* onlyRoom = nullptr;  // plays only in the room with this title
  const char* clan = nullptr;      // belongs to it from the start
  uint16_t server = 0;
  // A new bot gets rank 0 if this is `beginners`. Otherwise its place on the server decides: the
  // third bot gets 3 * 3 / 2 = 4.
  uint8_t channel = general;
  bool observers = false;  // allows spectators in its room
  bool restless = false;   // visits the inventory and the shop, leaves the room and comes back
};

// The order matters: a row's index goes into AddStatistics, and a bot's place among those of its
// server picks its force, rifle and rank. Inserting a row can shift these for later rows, though
// rifle, rank and statistics only for new accounts.
inline const Habits allHabits[] = {
    {.nickname = "Mali", .room = "Come in", .mode = EGameModeType::MODETYPE_TEAM},
    {.nickname = "Niran", .room = "The password is 1234", .password = "1234"},
    {.nickname = "Bayani", .country = philippines, .room = "A long duel", .maxMembers = 2},
    {.nickname = "Dalisay", .country = philippines, .onlyRoom = "A long duel"},
    {.nickname = "Preecha",
     .room = "Join the fight",
     .mode = EGameModeType::MODETYPE_TEAMSLAYER,
     .maxMembers = 16,
     .observers = true},
    {.nickname = "Somsak", .onlyRoom = "Join the fight"},
    {.nickname = "Manee", .onlyRoom = "Join the fight"},
    {.nickname = "Jun", .country = philippines, .onlyRoom = "Join the fight"},
    {.nickname = "Suda"},
    {.nickname = "Arthit"},
    {.nickname = "Kamon", .restless = true},
    {.nickname = "Ploy", .room = "First steps", .channel = beginners},
    {.nickname = "Anong", .channel = beginners},
    {.nickname = "Wan", .channel = beginners},
    {.nickname = "Chaiya", .channel = beginners, .restless = true},
    {.nickname = "Tala",
     .country = philippines,
     .room = "Clan war",
     .mode = EGameModeType::MODETYPE_CLAN,
     .channel = clans},
    {.nickname = "Malee", .channel = clans},
    {.nickname = "Kiet", .channel = clans},
    {.nickname = "Bituin", .country = philippines, .channel = clans},
    {.nickname = "Datu", .country = philippines, .channel = clans},
    {.nickname = "Lakan", .country = philippines, .channel = clans},
    {.nickname = "Narong", .channel = clans},
    {.nickname = "Pim", .channel = clans},
    {.nickname = "Lek", .room = "Side by side", .mode = EGameModeType::MODETYPE_TEAMSLAYER, .channel = beginners},
    {.nickname = "Fah", .onlyRoom = "Side by side", .channel = beginners},
    {.nickname = "Nok", .onlyRoom = "Side by side", .channel = beginners},
    {.nickname = "Amihan", .country = philippines, .onlyRoom = "Side by side", .channel = beginners},
    {.nickname = "Rizal",
     .country = philippines,
     .room = "Find the bomb!",
     .mode = EGameModeType::MODETYPE_TEAM,
     .channel = beginners},
    {.nickname = "Sunee", .channel = beginners},
    {.nickname = "Isagani", .country = philippines, .channel = beginners},
    {.nickname = "Tawan", .channel = beginners, .restless = true},
    {.nickname = "Ligaya", .country = philippines, .channel = beginners},
    {.nickname = "Boonmee", .channel = beginners},
    {.nickname = "Dara"},
    {.nickname = "Makisig", .country = philippines, .restless = true},
    {.nickname = "Orasa"},
    {.nickname = "Jinda", .restless = true},
    {.nickname = "Isko", .country = philippines, .restless = true},
    // On the second server, for quick matches and lone clans.
    {.nickname = "Kanya", .clan = "High Tide", .server = 1},
    {.nickname = "Sakda", .clan = "High Tide", .server = 1},
    {.nickname = "Wipa", .clan = "High Tide", .server = 1},
    {.nickname = "Napat", .clan = "Iron Gulls", .server = 1},
    {.nickname = "Mayumi", .country = philippines, .clan = "Iron Gulls", .server = 1},
    {.nickname = "Amado", .country = philippines, .clan = "Iron Gulls", .server = 1},
    {.nickname = "Hiraya", .country = philippines, .server = 1},
    {.nickname = "Busaba", .server = 1, .channel = beginners},
    {.nickname = "Rung", .server = 1, .channel = beginners},
    {.nickname = "Decha", .server = 1, .channel = beginners},
    {.nickname = "Pakorn", .server = 1, .channel = beginners},
    {.nickname = "Diwata", .country = philippines, .server = 1, .channel = beginners},
    {.nickname = "Crisanto", .country = philippines, .server = 1, .channel = beginners},
    {.nickname = "Bulan", .country = philippines, .server = 1, .channel = beginners},
    // On the third server, which is only for clans.
    {.nickname = "Sompong", .clan = "High Tide", .server = 2},
    {.nickname = "Nicha", .clan = "High Tide", .server = 2},
    {.nickname = "Andres", .country = philippines, .clan = "High Tide", .server = 2},
    {.nickname = "Vichai", .clan = "Iron Gulls", .server = 2},
    {.nickname = "Gabriela", .country = philippines, .clan = "Iron Gulls", .server = 2},
    {.nickname = "Simeon", .country = philippines, .clan = "Iron Gulls", .server = 2},
};

}  // namespace servers
