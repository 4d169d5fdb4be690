#include "servers/server/shared.h"

#include "servers/base/store.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {
constexpr int32_t nobody = 0;  // owner of the shared data in the store
}

Shared::Shared(Options given)
    : options(std::move(given)),
      journal(options.log),
      goods(options.content),
      prizes(options.content),
      network(options.time),
      store(std::make_unique<Store>(options.accounts, [this](const std::string& line) { journal.Warn(line); })) {
  store->Read(nobody, *this);
  StoreChanges();
  network.OnFailure([this](const std::string& what) { journal.Complain("a callback failed: " + what); });
  network.beforeSending = [this](bool wasDatagram) {
    if (!wasDatagram || accounts.AnyTouched()) StoreChanges();
  };
  uint16_t number = 0;
  for (const std::string& address : options.gameAddresses)
    gameServers.push_back(std::make_unique<GameServer>(*this, number++, address));
  CreateMissingClans(*this);
  constexpr double firstDelay = 60, interval = 600;
  const auto copy = [this] { store->CopyInSteps(network); };
  network.After(firstDelay, copy);
  network.Every(interval, copy);
}

Shared::~Shared() {
  network.Stop();
  store->Copy();
}

void Shared::StoreChanges() {
  accounts.Write();
  store->Write(nobody, *this);
  if (!store->Commit()) return;
  accounts.OnStored();
  clans.OnStored();
  phoneStore.OnStored();
  supplies.OnStored();
}

}  // namespace servers
