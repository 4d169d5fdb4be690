#include "localserver/servers.h"

#include <ctime>
#include <map>

#include "game/messages/channels.h"
#include "game/messages/sign_in.h"
#include "localserver/bots.h"
#include "localserver/game_server.h"
#include "localserver/identity.h"
#include "localserver/match/match_server.h"
#include "localserver/session_server.h"
#include "localserver/tls.h"
#include "localserver/web_pages.h"
#include "localserver/web_server.h"

namespace localserver {

Options Options::ForTests(const std::string& content) {
  Options options;
  options.content = content;
  options.sessionPort = options.gamePort = options.webPort = options.matchPort = 0;
  options.bots = false;
  options.passwordWork = 2;
  options.time = Network::Time::Handed;
  return options;
}

namespace {

constexpr int attempts = 20;

// All game servers have to be on one port, because clients are only told an address.
uint16_t ListenTogether(const World& world, uint16_t port) {
  for (int attempt = 1;; ++attempt) {
    uint16_t used = port;
    try {
      for (auto& server : world.gameServers) used = server->Listen(used);
      return used;
    } catch (const PortTaken&) {
      if (port != 0 || attempt == attempts) throw;
    }
  }
}

}  // namespace

struct OtherPlayer : Player {
  using Player::Player;
  void Hear(const Packet& packet) override { heard.push_back(packet); }
  std::vector<Packet> heard, heardInMatch;
};

struct Servers::Everything {
  explicit Everything(Options given) : world(std::move(given)) {
    Options& options = world.options;
    web.On("/ManagerFile.txt", "manager", "managerfile", [&options](const WebRequest&) {
      return WebAnswer{"Android," + options.managerLine + "\niPhone," + options.managerLine + "\n"};
    });
    identity.Open(web);
    pages.Open(web);
    world.phoneStore.Open(world, web);
    options.sessionPort = session.Listen(options.address, options.sessionPort);
    options.gamePort = ListenTogether(world, options.gamePort);
    options.webPort = web.Listen(options.address, options.webPort);
    pages.OpenDocuments(documents);
    documentsPort = documents.Listen(options.address, 0);
    if (options.bots) bots = std::make_unique<Bots>(*world.gameServers.at(0));
    world.network.Start();
  }
  ~Everything() { world.network.Stop(); }

  World world;
  Authority authority{world.options.address, world.options.authority};
  WebServer web{world.network, authority, world.troubles}, documents{world.network, world.troubles};
  uint16_t documentsPort = 0;
  IdentityService identity{world};
  WebPages pages{world, identity};
  SessionServer session{world};
  std::unique_ptr<Bots> bots;
  std::map<std::string, std::shared_ptr<OtherPlayer>> others;
};

Servers::Servers(Options options) : all(std::make_unique<Everything>(std::move(options))) {}

Servers::~Servers() = default;

std::vector<std::pair<std::string, std::string>> Servers::ClientSettings() const {
  const Options& options = all->world.options;
  const std::string web = "https://" + options.address + ":" + std::to_string(options.webPort);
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
      {"documents", "http://" + options.address + ":" + std::to_string(all->documentsPort) + "/"},
      {"identity_secret", options.identitySecret},
      {"clock_ahead", std::to_string(options.date.empty() ? 0 : all->world.clock.Now() - std::time(nullptr))},
  };
}

const std::string& Servers::TrustedCertificate() const { return all->authority.Certificate(); }

void Servers::Advance(double seconds) { all->world.network.Advance(seconds); }

Servers::Activity Servers::Look() {
  return all->world.network.Ask([this] { return Activity{all->world.network.Look(), all->web.Held()}; });
}

std::optional<Room> Servers::FindRoom(uint16_t room, uint16_t gameServer) {
  return all->world.network.Ask([&]() -> std::optional<Room> {
    auto& rooms = all->world.gameServers.at(gameServer)->rooms;
    if (auto found = rooms.find(room); found != rooms.end()) return found->second;
    return {};
  });
}

Servers::Whereabouts Servers::WhereIs(const std::string& account) {
  return all->world.network.Ask([&]() -> Whereabouts {
    for (auto& server : all->world.gameServers)
      for (const Player* player : server->players)
        if (player->account->name == account && player->room) return {player->room->id, server->number};
    return {};
  });
}

void Servers::EndMatch(uint16_t room, uint16_t gameServer) {
  all->world.network.Ask([&] {
    GameServer& server = *all->world.gameServers.at(gameServer);
    Room& ended = server.rooms.at(room);
    if (Match* match = server.matchServer->Of(ended)) return match->End();
    localserver::EndMatch(server, ended);
  });
}

void Servers::Post(const std::string& account, const std::string& gift) {
  all->world.network.Ask([&] {
    PostPrize(all->world, all->world.accounts.ByName(account), Letter::GameTeam, {0, gift});
  });
}

void Servers::Tell(const std::string& account, const Packet& packet) {
  all->world.network.Ask([&] {
    for (auto& server : all->world.gameServers) {
      for (Player* player : server->players) {
        if (player->account->name != account) continue;
        if (packet.id == PlatformReconnectNotice::id) player->account->expectedAt = server->number;  // once more
        player->SendPacket(packet);
      }
    }
  });
}

void Servers::Ask(const std::string& name, const Packet& packet) {
  all->world.network.Ask([&] {
    GameServer& server = *all->world.gameServers.at(0);
    std::shared_ptr<OtherPlayer>& player = all->others[name];
    if (!player) {
      player = std::make_shared<OtherPlayer>(server);
      Account& account = all->world.accounts.ByName(name);
      account.user.nick = name;
      server.Admit(*player, account);
      server.Ask(*player, EnterChannelReq{1});
    }
    server.AskPacket(*player, packet);
  });
}

std::vector<Packet> Servers::Heard(const std::string& name) {
  return all->world.network.Ask([&] { return std::exchange(all->others.at(name)->heard, {}); });
}

void Servers::Fight(const std::string& name, const Packet& packet) {
  all->world.network.Ask([&] {
    auto& player = all->others.at(name);
    Match* match = player->server.matchServer->Of(*player);
    if (!match) return;
    if (packet.id != uint16_t(EnterReq::id)) return match->Take(player->id, packet);
    match->Enter(player->id, [player](const Packet& told) { player->heardInMatch.push_back(told); });
  });
}

std::vector<Packet> Servers::HeardInMatch(const std::string& name) {
  return all->world.network.Ask([&] { return std::exchange(all->others.at(name)->heardInMatch, {}); });
}

void Servers::Change(const std::string& account, const std::function<void(Account&)>& change) {
  all->world.network.Ask([&] { change(all->world.accounts.ByName(account)); });
}

void Servers::SkipDays(int days) {
  all->world.network.Ask([&] { all->world.clock.Skip(days * secondsADay); });
}

bool Servers::Break(const std::string& rule) {
  return all->world.network.Ask([&] { return all->world.troubles.Set(rule); });
}

std::vector<std::string> Servers::Complaints() {
  return all->world.network.Ask([this] { return all->world.journal.Complaints(); });
}

std::vector<std::string> Servers::Warnings() {
  return all->world.network.Ask([this] { return all->world.journal.Warnings(); });
}

}  // namespace localserver
