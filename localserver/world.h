// What all servers share.
#pragma once
#include <memory>
#include <vector>

#include "localserver/accounts.h"
#include "localserver/clock.h"
#include "localserver/faults.h"
#include "localserver/journal.h"
#include "localserver/network.h"
#include "localserver/options.h"
#include "localserver/prizes.h"

namespace localserver {

class GameServer;

constexpr uint16_t loginServer = 7;  // whatever it is, clients must give it back wherever they are asked

struct World {
  explicit World(Options given);
  ~World();

  Options options;
  Journal journal;
  Faults faults;
  Goods goods;
  Prizes prizes;
  Accounts accounts{goods, options};
  Network network;
  Clock clock{network, options.date};
  std::vector<std::unique_ptr<GameServer>> gameServers;  // by their numbers

  Clans clans;

  std::map<int32_t, int32_t> supplies;  // left of the season's prizes, by ITEMID

  // What belongs to no account: kept like the parts of an account.
  void Parts(auto& part) {
    part("clans", clans);
    part("supplies", supplies);
  }
};

}  // namespace localserver
