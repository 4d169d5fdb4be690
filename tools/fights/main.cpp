// Simulates many rounds between bots, five against five, as fast as possible, and prints how balanced and how lively
// each map is:
//
//   saltyard_fights [--rounds 100] [--missions true] [--plans FOLDER] [MAP...]
//   saltyard_fights --newcomers solo|team|points [--aim .25] [--reacts .4] [MAP...]
//
// With --missions, red pursues the map's mission and blue defends. --plans draws maps of where players stood, died and
// shot from. --newcomers simulates new players in their first matches against bots; --aim is their hit rate, --reacts
// their reaction time in seconds.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "messages/maps.h"
#include "messages/match_rounds.h"
#include "newcomers.h"
#include "plan.h"
#include "servers/match/match_server.h"
#include "servers/match/start.h"
#include "servers/rooms/rooms.h"
#include "servers/server/game_server.h"

using namespace servers;

namespace {

constexpr int teamSize = 5, seats = 8, roundsOfAMatch = 10;

struct Fighter : Player {
  using Player::Player;
  bool FightsWithoutClient() const override { return true; }
  void Receive(const Packet& packet) override {
    if (onPacket) onPacket(packet);
  }
  std::function<void(const Packet&)> onPacket;
};

struct Results {
  int wins[2] = {};
  double seconds = 0, untilContact = 0;
  int Rounds() const { return wins[0] + wins[1]; }
};

// Records one match. Both teams have equally good players, and from match to match they swap teams and spawn points.
class Fight {
 public:
  Fight(Shared& shared, int map, int number, bool missions, const NavigationGraph& navigation, Results& results,
        Plan& plan)
      : shared(shared), navigation(navigation), results(results), plan(plan) {
    GameServer& server = *shared.gameServers[0];
    Room& room = MakeRoom(server, 1,
                          {.mode = missions ? EGameModeType::MODETYPE_TEAM : EGameModeType::MODETYPE_SNIPER,
                           .name = "fight",
                           .maxUsers = 2 * seats});
    room.state.map = uint8_t(map);
    room.state.condition = 255;  // never ends by itself
    for (int i = 0; i < 2 * teamSize; ++i) {
      fighters.push_back(std::make_shared<Fighter>(server));
      server.Admit(*fighters[i], shared.accounts.ByName(std::to_string(number) + " " + std::to_string(i)));
      Join(*fighters[i], room);
      room.state.members.back().pos = uint8_t((i + number) % 2 + (i / 2 + number / 2) % seats * 2);
    }
    fighters[0]->onPacket = [this](const Packet& packet) { OnServerPacket(packet); };
    StartMatch(server, room);
    server.matchServer->Of(*fighters[0])->Enter(fighters[0]->id, [this](const Packet& packet) {
      OnMatchPacket(packet);
    });
  }
  bool IsOver() const { return rounds == roundsOfAMatch; }

 private:
  void OnServerPacket(const Packet& packet) {
    if (packet.id == GameStartNotice::id || packet.id == RoundStartNotice::id) {
      beganAt = shared.network.Now();
      hasContact = false;
    }
    if (packet.id != EndGameRoundReq::id || IsOver()) return;
    results.wins[Unpack<EndGameRoundReq>(packet.payload).winner == eTEAMFLAG::BLUETEAM]++;
    results.seconds += shared.network.Now() - beganAt;
    ++rounds;
  }
  void OnMatchPacket(const Packet& packet) {
    if (IsOver()) return;
    if (packet.id == uint16_t(MoveAck::id)) {
      const auto move = Unpack<MoveAck>(packet.payload);
      plan.stood[places[move.user] = navigation.Nearest(move.position)]++;
    } else if (packet.id == uint16_t(FireAck::id)) {
      plan.shot[places[Unpack<FireAck>(packet.payload).user]]++;
      if (!std::exchange(hasContact, true)) results.untilContact += shared.network.Now() - beganAt;
    } else if (packet.id == uint16_t(KillInfoAck::id)) {
      plan.died[places[Unpack<KillInfoAck>(packet.payload).dead]]++;
    }
  }

  Shared& shared;
  const NavigationGraph& navigation;
  Results& results;
  Plan& plan;
  std::vector<std::shared_ptr<Fighter>> fighters;
  std::map<uint16_t, int> places;
  double beganAt = 0;
  bool hasContact = false;
  int rounds = 0;
};

void SimulateMap(int map, const std::string& name, int rounds, bool missions, const std::string& plans) {
  Shared shared(Options::ForTests("content"));
  const NavigationGraph navigation(shared.options.content, map);
  Results results;
  Plan plan(navigation);
  std::vector<std::unique_ptr<Fight>> fights;
  shared.network.Start();
  shared.network.Ask([&] {
    for (int i = 0; i < std::max(1, rounds / roundsOfAMatch); ++i)
      fights.push_back(std::make_unique<Fight>(shared, map, i, missions, navigation, results, plan));
  });
  while (!std::all_of(fights.begin(), fights.end(), [](auto& fight) { return fight->IsOver(); }))
    shared.network.Advance(5);
  shared.network.Stop();
  const Plan::Figures figures = plan.ComputeFigures();
  std::printf("%-14s %4d %4d %7.0f %7.1f %8d %% at %.0f %.0f %.0f %6d %%\n", name.c_str(), results.wins[0],
              results.wins[1], results.seconds / results.Rounds(), results.untilContact / results.Rounds(),
              figures.hotspot, figures.hotspotAt.x, figures.hotspotAt.y, figures.hotspotAt.z, figures.unvisited);
  std::fflush(stdout);
  if (!plans.empty()) plan.Draw(plans + "/" + name + ".svg");
}

}  // namespace

int main(int argc, char** argv) {
  std::vector<std::string> names;
  std::map<std::string, std::string> options = {{"--rounds", "100"}, {"--aim", ".25"}, {"--reacts", ".4"}};
  for (int i = 1; i < argc; ++i)
    if (std::string_view(argv[i]).starts_with("--") && i + 1 < argc) {
      options[argv[i]] = argv[i + 1];
      ++i;
    } else {
      names.push_back(argv[i]);
    }
  auto number = [&](const char* option) { return float(std::atof(options[option].c_str())); };
  const std::map<std::string, EGameModeType> modes = {{"solo", EGameModeType::MODETYPE_SINGLE},
                                                      {"team", EGameModeType::MODETYPE_TEAM},
                                                      {"points", EGameModeType::MODETYPE_TEAMSLAYER}};
  const auto mode = modes.find(options["--newcomers"]);
  std::puts(mode == modes.end() ? "map             red blue  seconds  contact  deaths within 3 m   never visited"
                                : "map            won their first match, second...    kills deaths");
  for (const GameMap& map : gameMaps) {
    if (!names.empty() && !Contains(names, std::string(map.name))) continue;
    if (mode != modes.end()) PlayNewcomers(map.number, map.name, mode->second, {number("--aim"), number("--reacts")});
    else
      SimulateMap(map.number, map.name, std::atoi(options["--rounds"].c_str()), options["--missions"] == "true",
                  options["--plans"]);
  }
}
