#include "localserver/servers.h"

#include "localserver/accounts.h"
#include "localserver/faults.h"
#include "localserver/identity.h"
#include "localserver/session_server.h"
#include "localserver/tls.h"
#include "localserver/web_server.h"

namespace localserver {

Options Options::ForTests() {
  Options options;
  options.sessionPort = options.gamePort = options.webPort = 0;
  options.time = Network::Time::Handed;
  return options;
}

struct Servers::Everything {
  explicit Everything(Options given) : options(std::move(given)), network(options.time), authority(options.address) {
    journal.reader = options.log;
    web.On("/ManagerFile.txt", "manager", "managerfile",
           [this](const WebRequest&) { return WebAnswer{"Android," + options.managerLine + "\niPhone," + options.managerLine + "\n"}; });
    identity.Open(web);
    options.webPort = web.Listen(options.address, options.webPort);
    options.sessionPort = session.Listen(options.address, options.sessionPort);
    network.Start();
  }
  ~Everything() { network.Stop(); }

  Options options;
  Journal journal;
  Faults faults;
  Accounts accounts;
  Network network;
  Authority authority;
  WebServer web{network, authority, faults};
  IdentityService identity{network, accounts, journal, options.identitySecret};
  SessionServer session{{network, faults, journal}};
};

Servers::Servers(Options options) : all(std::make_unique<Everything>(std::move(options))) {}

Servers::~Servers() = default;

std::vector<std::pair<std::string, std::string>> Servers::ClientSettings() const {
  const Options& options = all->options;
  std::string web = "https://" + options.address + ":" + std::to_string(options.webPort);
  return {
      {"session_address", options.address},
      {"session_port", std::to_string(options.sessionPort)},
      {"game_port", std::to_string(options.gamePort)},
      {"address_password", options.addressPassword},
      {"manager_url", web + "/ManagerFile.txt"},
      {"identity_url", web},
      {"identity_secret", options.identitySecret},
  };
}

const std::string& Servers::TrustedCertificate() const { return all->authority.Certificate(); }

void Servers::Advance(double seconds) { all->network.Advance(seconds); }

Servers::Activity Servers::Look() {
  return all->network.Ask([this] { return Activity{all->network.Look(), all->web.Held()}; });
}

bool Servers::Break(const std::string& rule) {
  return all->network.Ask([&] { return all->faults.Set(rule); });
}

std::vector<std::string> Servers::Complaints() {
  return all->network.Ask([this] { return all->journal.Complaints(); });
}

}  // namespace localserver
