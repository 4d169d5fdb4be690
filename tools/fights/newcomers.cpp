#include "newcomers.h"

#include <algorithm>
#include <cstdio>

#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "servers/match/match.h"
#include "servers/match/match_server.h"
#include "servers/match/start.h"
#include "servers/rooms/rooms.h"

using namespace servers;

namespace {

constexpr int playerCount = 60, matches = 6, botsPerRoom = 3;
constexpr float interval = .1f;  // seconds

struct Bot : Player {
  using Player::Player;
  bool FightsWithoutClient() const override { return true; }
};

// A simulated new player, which the servers treat like any client.
class Newcomer : public Player {
 public:
  Newcomer(GameServer& server, const NavigationGraph& navigation, BotSkill skill)
      : Player(server), navigation(navigation), skill(skill) {}

  void Play();  // the match of its room
  bool IsOver() const { return isOver; }
  bool HasWon() const;
  int Kills() const { return kills.contains(id) ? kills.at(id) : 0; }

  int deaths = 0;

 private:
  void Receive(const Packet& packet) override;
  void OnMatchPacket(const Packet& packet);
  void Update();
  void Begin(uint8_t place);
  bool HaveTeams() const { return HasTeams(room->state.room_type); }
  bool IsFriend(uint16_t user) const { return HaveTeams() && room->Find(user)->IsBlue() == room->Find(id)->IsBlue(); }

  const NavigationGraph& navigation;
  const BotSkill skill;
  std::unique_ptr<BotFighter> body;
  std::map<uint16_t, BotFighter::Enemy> enemies;  // those alive
  std::map<uint16_t, int> kills;
  int rounds[2] = {};  // lost, won
  bool lives = false, isOver = false;
};

void Newcomer::Play() {
  isOver = lives = false;
  rounds[0] = rounds[1] = 0;
  kills.clear();
  body = std::make_unique<BotFighter>(navigation, id, WeaponOf(*account, shared.goods), skill,
                                      [this](const Packet& packet) { server.matchServer->Take(*this, packet); });
  server.matchServer->Of(*this)->Enter(id, [this](const Packet& packet) { OnMatchPacket(packet); });
  server.Ask(*this, EndDataLoadingReq{});
  Update();
}
void Newcomer::Update() {
  if (isOver) return;
  std::vector<BotFighter::Enemy> all;
  for (auto& [user, enemy] : enemies) all.push_back(enemy);
  if (lives) body->Update(all, interval);
  shared.network.After(interval, [this] { Update(); });
}
void Newcomer::Begin(uint8_t place) {
  lives = true;
  body->Spawn(HaveTeams() ? navigation.SpawnPoint(place % 2 ? NavigationGraph::Blue : NavigationGraph::Red, place / 2)
                          : navigation.SpawnPoint(NavigationGraph::Alone, place));
}

void Newcomer::Receive(const Packet& packet) {
  if (packet.id == GameStartNotice::id) Begin(room->Find(id)->pos);
  if (packet.id == GameEndAck::id) isOver = true;
  if (packet.id == EndGameRoundReq::id) {
    const bool blue = Unpack<EndGameRoundReq>(packet.payload).winner == eTEAMFLAG::BLUETEAM;
    rounds[blue == room->Find(id)->IsBlue()]++;
    lives = false;
  }
  if (packet.id == UserReviveNotice::id)
    for (const AllAround::Respawn& one : Unpack<UserReviveNotice>(packet.payload).users)
      if (one.user == id) Begin(one.spawn);
}
void Newcomer::OnMatchPacket(const Packet& packet) {
  if (packet.id == uint16_t(MoveAck::id)) {
    const auto move = Unpack<MoveAck>(packet.payload);
    const bool runs = move.directionX != 0 || move.directionZ != 0;
    if (move.user != id && !IsFriend(move.user))
      enemies[move.user] = {move.user, move.position, navigation.Nearest(move.position), runs};
  } else if (packet.id == uint16_t(FireAck::id)) {
    const auto shot = Unpack<FireAck>(packet.payload);
    for (const ShotHit& hit : shot.hits)
      if (hit.victim == id) body->OnHit(shot.user);
  } else if (packet.id == uint16_t(KillInfoAck::id)) {
    const auto kill = Unpack<KillInfoAck>(packet.payload);
    kills[kill.killer] = kill.kills;
    enemies.erase(kill.dead);
    if (kill.dead != id) return;
    ++deaths;
    lives = false;
  }
}

bool Newcomer::HasWon() const {
  if (HasRounds(room->state.room_type)) return rounds[1] > rounds[0];
  int ours = 0, theirs = 0;
  for (auto& [user, count] : kills) {
    if (user == id || IsFriend(user)) ours += count;
    else theirs = HaveTeams() ? theirs + count : std::max(theirs, count);
  }
  return ours > theirs;
}

}  // namespace

void PlayNewcomers(int map, const std::string& name, EGameModeType mode, BotSkill skill) {
  Shared shared(Options::ForTests("content"));
  const NavigationGraph navigation(shared.options.content, map);
  GameServer& server = *shared.gameServers[0];
  std::vector<std::shared_ptr<Newcomer>> newcomers;
  std::vector<std::shared_ptr<Bot>> bots;
  auto enter = [&](auto player, const std::string& account, Room& room) {
    server.Admit(*player, shared.accounts.ByName(account));
    Join(*player, room);
    return player;
  };
  shared.network.Start();
  shared.network.Ask([&] {
    for (int i = 0; i < playerCount; ++i) {
      Room& room = MakeRoom(server, 1, {.mode = mode, .name = "first", .maxUsers = 8});
      room.state.map = uint8_t(map);
      const std::string number = std::to_string(i);
      newcomers.push_back(enter(std::make_shared<Newcomer>(server, navigation, skill), "newcomer " + number, room));
      for (int j = 0; j < botsPerRoom; ++j)
        bots.push_back(enter(std::make_shared<Bot>(server), number + " " + std::to_string(j), room));
    }
  });
  std::printf("%-14s", name.c_str());
  int kills = 0, deaths = 0;
  for (int match = 0; match < matches; ++match) {
    shared.network.Ask([&] {
      for (auto& one : newcomers) {
        StartMatch(server, *one->room);
        one->Play();
      }
    });
    while (!std::all_of(newcomers.begin(), newcomers.end(), [](auto& one) { return one->IsOver(); }))
      shared.network.Advance(5);
    std::printf(" %3d %%",
                int(std::count_if(newcomers.begin(), newcomers.end(), [](auto& one) { return one->HasWon(); })) * 100 /
                    playerCount);
    for (auto& one : newcomers) kills += one->Kills();
  }
  shared.network.Stop();
  for (auto& one : newcomers) deaths += one->deaths;
  std::printf("  %6.1f %6.1f\n", double(kills) / playerCount / matches, double(deaths) / playerCount / matches);
  std::fflush(stdout);
}
