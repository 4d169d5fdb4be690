// A match without choosing a room: whoever waits is put together, with bots for company.
#include <algorithm>

#include "messages/maps.h"
#include "messages/rooms.h"
#include "servers/base/chance.h"
#include "servers/match/start.h"
#include "servers/rooms/rooms.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {

constexpr double searchSeconds = 2;
constexpr size_t enough = 8;

void MayPlay(Player& player, const PlatformQuickMatchCheckReq&) {
  player.Send(PlatformQuickMatchCheckAck{player.channel != 0 && !player.room && !player.ShallBeRefused()});
}

// He and those who wait in the same channel, then any bots who have nothing to do.
std::vector<Player*> Company(Player& first) {
  std::vector<Player*> company = {&first}, bots;
  for (Player* player : first.server.players) {
    if (player == &first || player->channel != first.channel || player->room) continue;
    if (!player->IsClient()) bots.push_back(player);
    else if (player->wantsQuickMatch && company.size() < enough) company.push_back(player);
  }
  std::sample(bots.begin(), bots.end(), std::back_inserter(company), enough - company.size(), Chance());
  return company;
}

// Each match is somewhere else, also after one that he has left; the first where newcomers have practised.
uint8_t NextMap(const Player& player) {
  constexpr size_t maps = gameMaps.size() - 1;  // the snipers' valley comes last and is theirs
  const GameMap* last = FindBy(gameMaps, &GameMap::number, player.lastQuickMap);
  const size_t next = last ? size_t(last - gameMaps.data()) + 1 : player.account->record.matches;
  return gameMaps[next % maps].number;
}

void Search(GameServer& server, uint16_t id) {
  Player* player = server.FindPlayer(id);
  if (!player || !player->wantsQuickMatch) return;
  const std::vector<Player*> company = Company(*player);
  if (company.size() < 2) return server.shared.network.After(searchSeconds, [&server, id] { Search(server, id); });

  Room& room = MakeRoom(
      server, player->channel,
      {.mode = EGameModeType::MODETYPE_TEAMSLAYER, .name = "Quick match", .maxUsers = enough, .autoFire = true});
  room.state.map = NextMap(*player);
  for (Player* member : company) {
    member->lastQuickMap = room.state.map;
    Join(*member, room);
  }
  server.TellRoom(room, GameRoomIdNotice{room.id, room.Captain()->nickname});
  StartMatch(server, room);
}

void StartSearch(Player& player, const SearchInServerReq&) {
  if (player.channel == 0 || player.room)
    return player.Complain("looks for a match from within a room, or from nowhere");
  if (std::exchange(player.wantsQuickMatch, true)) return;
  player.shared.network.After(searchSeconds, [&server = player.server, id = player.id] { Search(server, id); });
}

}  // namespace

const Handlers quickMatchHandlers = {On<MayPlay>(), On<StartSearch>()};

}  // namespace servers
