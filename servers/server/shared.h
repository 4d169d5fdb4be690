// What all servers share.
#pragma once
#include <map>
#include <memory>
#include <vector>

#include "servers/accounts/accounts.h"
#include "servers/base/clock.h"
#include "servers/base/journal.h"
#include "servers/base/network.h"
#include "servers/base/options.h"
#include "servers/base/troubles.h"
#include "servers/clans/clans.h"
#include "servers/events/prizes.h"
#include "servers/shop/phone_store.h"

namespace servers {

class GameServer;

constexpr uint16_t loginServer = 7;  // whatever it is, clients must give it back wherever they are asked

struct Token {
  int32_t usn = 0;
  int64_t ends = 0;
  FIELDS(usn, ends)
};

struct Shared {
  explicit Shared(Options given);
  ~Shared();

  Options options;
  Journal journal;
  Troubles troubles;
  Goods goods;
  Prizes prizes;
  Network network;
  Clock clock{network, options.date};
  std::unique_ptr<Store> store;
  Accounts accounts{goods, options, *store};
  std::vector<std::unique_ptr<GameServer>> gameServers;  // by their numbers

  Clans clans;
  std::map<std::string, Token> tokens;  // of the identity service, by their fingerprints
  bool haveTokensChanged = true;        // else they aren't looked through, which takes long when there are many

  PhoneStore phoneStore;
  std::map<int32_t, int32_t> supplies;  // left of the season's prizes, by ITEMID

  // What belongs to no account: kept like the parts of an account.
  void Parts(auto&& part) {
    part("clans", clans);
    part("phoneStore", phoneStore);
    part("supplies", supplies);
    if (haveTokensChanged) part("tokens", tokens);
  }

 private:
  void Keep();  // before anybody is told
};

}  // namespace servers
