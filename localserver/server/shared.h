// What all servers share.
#pragma once
#include <map>
#include <memory>
#include <vector>

#include "localserver/accounts/accounts.h"
#include "localserver/base/clock.h"
#include "localserver/base/journal.h"
#include "localserver/base/network.h"
#include "localserver/base/options.h"
#include "localserver/base/troubles.h"
#include "localserver/clans/clans.h"
#include "localserver/events/prizes.h"
#include "localserver/shop/phone_store.h"

namespace localserver {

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

}  // namespace localserver
