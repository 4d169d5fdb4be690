// What all servers share.
#pragma once
#include <map>
#include <memory>
#include <vector>

#include "messages/profile.h"
#include "servers/accounts/accounts.h"
#include "servers/base/clock.h"
#include "servers/base/journal.h"
#include "servers/base/network.h"
#include "servers/base/options.h"
#include "servers/base/simulated_faults.h"
#include "servers/base/tracked.h"
#include "servers/clans/clans.h"
#include "servers/events/prizes.h"
#include "servers/shop/phone_store.h"

namespace servers {

class GameServer;

constexpr uint16_t loginServer = 7;  // any number; clients have to send it back

struct Ranking {
  double validUntil = 0;  // in the network's time
  People people;          // best first
};

struct Shared {
  explicit Shared(Options given);
  ~Shared();

  Options options;
  Journal journal;
  SimulatedFaults faults;
  Goods goods;
  Prizes prizes;
  Network network;
  Clock clock{network, options.date};
  std::unique_ptr<Store> store;
  Accounts accounts{goods, options, *store};
  std::vector<std::unique_ptr<GameServer>> gameServers;  // by number

  Tracked<Clans> clans;
  std::map<RankingType, Ranking> rankings;           // cached, since each needs all accounts
  AllowancePerAddress letterAllowance{1 / 60., 10};  // letters to the support

  Tracked<PhoneStore> phoneStore;
  Tracked<std::map<int32_t, int32_t>> supplies;  // remaining stock of the season's prizes, by ITEMID

  // Data that belongs to no account, stored like the parts of an account.
  void Parts(auto&& part) {
    if (auto* changed = clans.IfChanged()) part("clans", *changed);
    if (auto* changed = phoneStore.IfChanged()) part("phoneStore", *changed);
    if (auto* changed = supplies.IfChanged()) part("supplies", *changed);
  }

 private:
  void StoreChanges();  // stores changes before clients are told about them
};

}  // namespace servers
