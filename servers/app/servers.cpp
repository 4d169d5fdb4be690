#include "servers/app/servers.h"

#include <map>

#include "messages/channels.h"
#include "messages/sign_in.h"
#include "servers/base/tls.h"
#include "servers/base/web_server.h"
#include "servers/bots/bots.h"
#include "servers/match/match_server.h"
#include "servers/match/start.h"
#include "servers/server/game_server.h"
#include "servers/sign_in/identity.h"
#include "servers/sign_in/session_server.h"
#include "servers/sign_in/web_pages.h"

namespace servers {

Options Options::ForTests(const std::string& content) {
  Options options;
  options.content = content;
  options.sessionPort = options.gamePort = options.webPort = options.matchPort = 0;
  options.bots = false;
  options.passwordCost = 2;
  options.time = Network::Time::Manual;
  return options;
}

namespace {

constexpr int attempts = 20;

// All game servers must use the same port, because clients are only told the address.
uint16_t ListenOnSamePort(const Shared& shared, uint16_t port) {
  for (int attempt = 1;; ++attempt) {
    uint16_t used = port;
    try {
      for (auto& server : shared.gameServers) used = server->Listen(used);
      return used;
    } catch (const PortTaken&) {
      if (port != 0 || attempt == attempts) throw;
    }
  }
}

}  // namespace

struct SimulatedPlayer : Player {
  using Player::Player;
  void Receive(const Packet& packet) override { heard.push_back(packet); }
  std::vector<Packet> heard, heardInMatch;
};

struct Servers::Impl {
  explicit Impl(Options given) : shared(std::move(given)) {
    Options& options = shared.options;
    web.On("/ManagerFile.txt", "manager", "managerfile", [&options](const WebRequest&) {
      return WebAnswer{"Android," + options.managerLine + "\niPhone," + options.managerLine + "\n"};
    });
    identity.Open(web);
    pages.Open(web);
    OpenPhoneStore(shared, web);
    options.sessionPort = session.Listen(options.address, options.sessionPort);
    options.gamePort = ListenOnSamePort(shared, options.gamePort);
    // Next to the other ports, so that clients can keep the address in their settings.
    const uint16_t wantedDocumentsPort = options.webPort ? uint16_t(options.webPort + 2) : 0;
    options.webPort = web.Listen(options.address, options.webPort);
    pages.OpenDocuments(documents);
    documentsPort = documents.Listen(options.address, wantedDocumentsPort);
    if (options.bots)
      for (auto& server : shared.gameServers) bots.push_back(std::make_unique<Bots>(*server));
    shared.network.Start();
  }
  ~Impl() { shared.network.Stop(); }

  Shared shared;
  Authority authority{shared.options.address, shared.options.authority};
  WebServer web{shared.network, authority, shared.faults}, documents{shared.network, shared.faults};
  uint16_t documentsPort = 0;
  IdentityService identity{shared};
  WebPages pages{shared, identity};
  SessionServer session{shared};
  std::vector<std::unique_ptr<Bots>> bots;
  std::map<std::string, std::shared_ptr<SimulatedPlayer>> simulatedPlayers;
};

Servers::Servers(Options options) : impl(std::make_unique<Impl>(std::move(options))) {}

Servers::~Servers() = default;

std::vector<std::pair<std::string, std::string>> Servers::ClientSettings() const {
  const Options& options = impl->shared.options;
  const std::string web = "https://" + options.address + ":" + std::to_string(options.webPort);
  const std::string documents = "http://" + options.address + ":" + std::to_string(impl->documentsPort) + "/";
  return {
      {"session_address", options.address},
      {"session_port", std::to_string(options.sessionPort)},
      {"game_port", std::to_string(options.gamePort)},
      {"address_password", options.addressPassword},
      {"manager_url", web + "/ManagerFile.txt"},
      {"identity_url", web},
      {"store_url", web + "/store"},
      {"notice_page", web + "/pages/news.html"},
      {"social_page", web + "/pages/community.html"},
      {"documents", documents},
      {"event_page", documents + "events.html"},
      {"identity_secret", options.identitySecret},
      {"match_ignores_repeats", "1"},
  };
}

const std::string& Servers::TrustedCertificate() const { return impl->authority.Certificate(); }

bool Servers::Advance(double seconds) { return impl->shared.network.Advance(seconds); }

Servers::Activity Servers::GetActivity() {
  return impl->shared.network.Ask([this] { return Activity{impl->shared.network.GetTraffic(), impl->web.Held()}; });
}

std::optional<Room> Servers::FindRoom(uint16_t room, uint16_t gameServer) {
  return impl->shared.network.Ask([&]() -> std::optional<Room> {
    auto& rooms = impl->shared.gameServers.at(gameServer)->rooms;
    if (auto found = rooms.find(room); found != rooms.end()) return found->second;
    return {};
  });
}

Servers::Location Servers::WhereIs(const std::string& account) {
  return impl->shared.network.Ask([&]() -> Location {
    for (auto& server : impl->shared.gameServers)
      for (const Player* player : server->players)
        if (player->account->name == account && player->room) return {player->room->id, server->number};
    return {};
  });
}

void Servers::EndMatch(uint16_t room, uint16_t gameServer) {
  impl->shared.network.Ask([&] {
    GameServer& server = *impl->shared.gameServers.at(gameServer);
    Room& ended = server.rooms.at(room);
    if (Match* match = server.matchServer->Of(ended)) return match->End();
    servers::EndMatch(server, ended);
  });
}

void Servers::WatchMatch(uint16_t room, const std::function<void(const Match&)>& see) {
  impl->shared.network.Ask([&] {
    const GameServer& server = *impl->shared.gameServers.at(0);
    const auto found = server.rooms.find(room);
    if (const Match* match = found == server.rooms.end() ? nullptr : server.matchServer->Of(found->second)) see(*match);
  });
}

void Servers::Post(const std::string& account, const std::string& gift) {
  impl->shared.network.Ask([&] {
    PostPrize(impl->shared, impl->shared.accounts.ByName(account), Letter::GameTeam, {0, gift});
  });
}

void Servers::Tell(const std::string& account, const Packet& packet) {
  impl->shared.network.Ask([&] {
    for (auto& server : impl->shared.gameServers) {
      for (Player* player : server->players) {
        if (player->account->name != account) continue;
        if (packet.id == PlatformReconnectNotice::id) player->account->SendTo(server->number);  // will come back
        player->SendPacket(packet);
      }
    }
  });
}

void Servers::Ask(const std::string& name, const Packet& packet) {
  impl->shared.network.Ask([&] {
    GameServer& server = *impl->shared.gameServers.at(0);
    std::shared_ptr<SimulatedPlayer>& player = impl->simulatedPlayers[name];
    if (!player) {
      player = std::make_shared<SimulatedPlayer>(server);
      Account& account = impl->shared.accounts.ByName(name);
      account.user.nick = name;
      server.Admit(*player, account);
      server.Ask(*player, EnterChannelReq{1});
    }
    server.AskPacket(*player, packet);
  });
}

std::vector<Packet> Servers::TakeReceived(const std::string& name) {
  return impl->shared.network.Ask([&] { return std::exchange(impl->simulatedPlayers.at(name)->heard, {}); });
}

void Servers::SendInMatch(const std::string& name, const Packet& packet) {
  impl->shared.network.Ask([&] {
    auto& player = impl->simulatedPlayers.at(name);
    Match* match = player->server.matchServer->Of(*player);
    if (!match) return;
    if (packet.id != uint16_t(EnterReq::id)) return match->Receive(player->id, packet);
    match->Enter(player->id, [player](const Packet& received) { player->heardInMatch.push_back(received); });
  });
}

std::vector<Packet> Servers::TakeReceivedInMatch(const std::string& name) {
  return impl->shared.network.Ask([&] { return std::exchange(impl->simulatedPlayers.at(name)->heardInMatch, {}); });
}

void Servers::Change(const std::string& account, const std::function<void(Account&)>& change) {
  impl->shared.network.Ask([&] { change(impl->shared.accounts.ByName(account)); });
}

void Servers::SkipDays(int days) {
  impl->shared.network.Ask([&] { impl->shared.clock.Skip(days * secondsPerDay); });
}

bool Servers::Break(const std::string& rule) {
  return impl->shared.network.Ask([&] { return impl->shared.faults.Set(rule); });
}

std::vector<std::string> Servers::Complaints() {
  return impl->shared.network.Ask([this] { return impl->shared.journal.Complaints(); });
}

std::vector<std::string> Servers::Warnings() {
  return impl->shared.network.Ask([this] { return impl->shared.journal.Warnings(); });
}

}  // namespace servers
