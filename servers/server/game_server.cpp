#include "servers/server/game_server.h"

#include <algorithm>

#include "messages/channels.h"
#include "messages/sign_in.h"
#include "servers/match/match_server.h"
#include "servers/people/friends.h"
#include "servers/rooms/rooms.h"

namespace servers {

namespace {

eGameServerType TypeOf(uint16_t server) { return server < 2 ? eGameServerType::Normal : eGameServerType::Clan; }

}  // namespace

bool HasMode(const Channel& channel, EGameModeType mode) {
  const bool isForClans = channel.type == CHANNEL_TYPE::CT_CLAN_CHANNEL, isPlayed = !VictoryConditions(mode).empty();
  return IsSolo(mode) || (isPlayed && IsForClans(mode) == isForClans);
}

Handlers::Handlers(std::initializer_list<Handler> list) { All().insert(All().end(), list); }
std::vector<Handler>& Handlers::All() {
  static std::vector<Handler> all;
  return all;
}

Player::Player(GameServer& server) : Connection(server.shared, "game"), server(server) {}

std::string Player::Name() const {
  return "game " + std::to_string(server.number) + (account ? " " + account->name : "");
}

void Player::OnConnected() { Send(ConnectionAcceptAck{}); }

void Player::Leave() {
  LeaveChannel(*this);
  std::erase(server.players, this);
  if (account) TellFriendsGone(*this);
}

GameServer::GameServer(Shared& shared, uint16_t number, std::string address)
    : shared(shared),
      number(number),
      address(std::move(address)),
      frames(shared, "game", [this] { return std::make_shared<Player>(*this); }) {
  using enum CHANNEL_TYPE;
  for (int channel = 1; channel <= 13; ++channel) {
    const bool clans = TypeOf(number) == eGameServerType::Clan;
    channels.push_back({"Channel " + std::to_string(channel), clans ? CT_CLAN_CHANNEL : TypeOfChannel(channel)});
  }
  frames.Add(Handlers::All());
  matchServer = std::make_unique<MatchServer>(*this, shared.options.matchPort);
}
GameServer::~GameServer() = default;

void GameServer::Admit(Player& player, Account& account) {
  do lastId++;
  while (lastId == 0 || FindPlayer(lastId));
  player.id = lastId;
  player.account = &account;
  players.push_back(&player);
}

Player* GameServer::FindPlayer(uint16_t id) {
  const auto found =
      std::find_if(players.begin(), players.end(), [&](const Player* player) { return player->id == id; });
  return found == players.end() ? nullptr : *found;
}

uint16_t GameServer::UsersIn(uint8_t channel) const {
  return uint16_t(
      std::count_if(players.begin(), players.end(), [&](const Player* player) { return player->channel == channel; }));
}

Player* FindPlayer(Shared& shared, const Person& person) {
  for (auto& server : shared.gameServers)
    for (Player* player : server->players)
      if (player->account == &person) return player;
  return nullptr;
}
Player* FindOnline(Shared& shared, const Person& person) {
  Player* player = FindPlayer(shared, person);
  return player && (player->isInLobby || !player->IsClient()) ? player : nullptr;
}

std::vector<XQ_SERVER> ListOfServers(const Shared& shared) {
  std::vector<XQ_SERVER> list;
  for (auto& server : shared.gameServers) {
    list.push_back({TypeOf(server->number), server->number, uint16_t(server->players.size()), GameServer::maxPlayers,
                    "Server " + std::to_string(server->number + 1)});
  }
  return list;
}

}  // namespace servers
