#include "localserver/world.h"

#include "localserver/game_server.h"
#include "localserver/store.h"

namespace localserver {

namespace {
constexpr int32_t nobody = 0;  // in the store
}

World::World(Options given)
    : options(std::move(given)),
      journal(options.log),
      goods(options.content),
      prizes(options.content),
      network(options.time),
      store(std::make_unique<Store>(options.accounts, [this](const std::string& line) { journal.Warn(line); })) {
  store->Read(nobody, *this);
  Keep();
  network.OnFailure([this](const std::string& what) { journal.Complain("it fails: " + what); });
  network.beforeSending = [this](bool wasDatagram) {
    if (!wasDatagram || accounts.AnyTouched()) Keep();
  };
  uint16_t number = 0;
  for (const std::string& address : options.gameAddresses)
    gameServers.push_back(std::make_unique<GameServer>(*this, number++, address));
  BringClans(*this);
  constexpr double often = 600;
  network.Every(often, [this] { store->Copy(); });
}

World::~World() {
  network.Stop();
  store->Copy();
}

void World::Keep() {
  accounts.Write(*store);
  store->Write(nobody, *this);
  if (store->Commit()) accounts.HaveKept();
}

}  // namespace localserver
