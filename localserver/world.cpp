#include "localserver/world.h"

#include "localserver/game_server.h"

namespace localserver {

World::World(Options given)
    : options(std::move(given)), goods(options.content), prizes(options.content), network(options.time) {
  journal.reader = options.log;
  uint16_t number = 0;
  for (const std::string& address : options.gameAddresses) {
    gameServers.push_back(std::make_unique<GameServer>(*this, number++, address));
  }
  BringClans(*this);
}

World::~World() { network.Stop(); }

}  // namespace localserver
