// Quick matches: waiting players are put into a room together and bots fill it up. Later players take a free seat, or
// that of a bot.
#include <algorithm>

#include "messages/maps.h"
#include "messages/rooms.h"
#include "servers/base/random.h"
#include "servers/match/match_server.h"
#include "servers/match/start.h"
#include "servers/rooms/rooms.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {

constexpr double searchSeconds = 1, loadSeconds = 3;
constexpr size_t maxPlayers = 8;

void CheckQuickMatch(Player& player, const PlatformQuickMatchCheckReq&) {
  player.Send(PlatformQuickMatchCheckAck{player.channel != 0 && !player.room && !player.SimulatesRefusal()});
}

// Idle bots, preferably of the channel. The others come from their channels.
std::vector<Player*> FindBots(GameServer& server, uint8_t channel, size_t wanted) {
  std::vector<Player*> bots;
  for (Player* player : server.players)
    if (!player->IsClient() && !player->room && !player->wantsQuickMatch) bots.push_back(player);
  const size_t half = (bots.size() + 1) / 2;  // leaves some for the next match
  std::shuffle(bots.begin(), bots.end(), RandomEngine());
  std::partition(bots.begin(), bots.end(), [&](const Player* bot) { return bot->channel == channel; });
  bots.resize(std::min(half, wanted));
  for (Player* bot : bots)
    if (bot->channel != channel) MoveToChannel(*bot, channel);
  return bots;
}

// The player, others who wait in the same channel, and bots.
std::vector<Player*> FindPlayers(Player& first) {
  std::vector<Player*> players = {&first};
  for (Player* player : first.server.players)
    if (player != &first && player->channel == first.channel && player->wantsQuickMatch && players.size() < maxPlayers)
      players.push_back(player);
  const std::vector<Player*> bots = FindBots(first.server, first.channel, maxPlayers - players.size());
  players.insert(players.end(), bots.begin(), bots.end());
  return players;
}

// Each quick match is on the next map, even if the player left the last one early. New players start on the map where
// they have practised.
uint8_t NextMap(const Player& player) {
  constexpr size_t maps = gameMaps.size() - 1;  // the last map is only for sniper matches
  const GameMap* last = FindBy(gameMaps, &GameMap::number, player.lastQuickMatchMap);
  const size_t next = last ? size_t(last - gameMaps.data()) + 1 : player.account->record.matches;
  return gameMaps[next % maps].number;
}

// Whether clients play or load this match, and on a different map from the player's last one.
bool IsSuitable(const Player& newcomer, const Room& room) {
  return room.isQuickMatch && room.channel == newcomer.channel && room.state.map != newcomer.lastQuickMatchMap &&
         HasClientInMatch(newcomer.server, room);
}
bool IsMatchLoading(const Player& newcomer) {
  const auto& rooms = newcomer.server.rooms;
  return std::any_of(rooms.begin(), rooms.end(), [&](const auto& room) {
    return room.second.status == Room_Info::Loading && IsSuitable(newcomer, room.second);
  });
}

bool IsWorthJoining(const Player& newcomer, const Room& room) {
  const Match* match = newcomer.server.matchServer->Of(room);
  return match && match->IsWorthJoining() && IsSuitable(newcomer, room);
}
// A bot from the side with fewer clients; null if there are no bots.
Player* BotToReplace(GameServer& server, const Room& room) {
  long people[2] = {};
  Player* bots[2] = {};
  for (const XQ_GAMEROOM_USERINFO& member : room.state.members) {
    Player* player = server.FindPlayer(member.id);
    if (player->IsClient()) ++people[member.IsBlue()];
    else bots[member.IsBlue()] = player;
  }
  const bool blue = people[1] < people[0];
  return bots[blue] ? bots[blue] : bots[!blue];
}
bool JoinRunningMatch(Player& player) {
  for (auto& [id, room] : player.server.rooms) {
    if (!IsWorthJoining(player, room)) continue;
    if (room.state.members.size() >= room.seatCount) {  // only then: losing the last opponent would end the match
      Player* bot = BotToReplace(player.server, room);
      if (!bot) continue;
      LeaveRoom(*bot);
    }
    Join(player, room);
    player.lastQuickMatchMap = room.state.map;
    TellJoined(player);
    player.Send(GameRoomIdNotice{room.id, room.Captain()->nickname});
    JoinMatch(player);
    return true;
  }
  return false;
}

void Search(GameServer& server, uint16_t id, bool mayWait = true) {
  Player* player = server.FindPlayer(id);
  if (!player || !player->wantsQuickMatch || JoinRunningMatch(*player)) return;
  if (mayWait && IsMatchLoading(*player))  // a match with other players is better than one with bots
    return server.shared.network.After(loadSeconds, [&server, id] { Search(server, id, false); });
  const std::vector<Player*> players = FindPlayers(*player);
  if (players.size() < 2) return server.shared.network.After(searchSeconds, [&server, id] { Search(server, id); });

  Room& room = MakeRoom(
      server, player->channel,
      {.mode = EGameModeType::MODETYPE_TEAMSLAYER, .name = "Quick match", .maxUsers = maxPlayers, .autoFire = true});
  room.isQuickMatch = true;
  room.state.map = NextMap(*player);
  for (Player* member : players) {
    member->lastQuickMatchMap = room.state.map;
    Join(*member, room);
  }
  server.TellRoom(room, GameRoomIdNotice{room.id, room.Captain()->nickname});
  TellCreated(server, room);
  StartMatch(server, room);
}

void StartSearch(Player& player, const SearchInServerReq&) {
  if (player.channel == 0 || player.room)
    return player.Complain("looks for a quick match in a room or outside a channel");
  if (std::exchange(player.wantsQuickMatch, true)) return;
  player.shared.network.After(searchSeconds, [&server = player.server, id = player.id] { Search(server, id); });
}

}  // namespace

const Handlers quickMatchHandlers = {On<CheckQuickMatch>(), On<StartSearch>()};

}  // namespace servers
