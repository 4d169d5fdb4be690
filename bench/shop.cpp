#include "game/lobby/shop/lobby_shop_ui.h"

#include <malloc.h>

#include "game/lobby/shop/popup_info.h"
#include "lobby.h"

namespace {
const std::vector<WeaponShopItem>& Weapons() { return Catalogue::Get().weapons; }

LobbyShopUI& Shop(int page) {
  BeginLobby(0);
  UserInfo::MutableUser().salary = 100000;
  LobbyShopUI& shop = *UIManager::OpenUI<LobbyShopUI>();
  shop.OnClick_Tap(page - 1);
  return shop;
}

void OpenShop(benchmark::State& state) {
  FrameMeasurement frame{state};
  for (auto _ : state) {
    state.PauseTiming();
    BeginLobby(0);
    state.ResumeTiming();
    frame([] { UIManager::OpenUI<LobbyShopUI>(); });
    for (int i = 0; i < 5; ++i) frame([] {});
  }
}
void ChangePage(benchmark::State& state) {
  LobbyShopUI& shop = Shop(int(eShopType::Weapon));
  FrameMeasurement frame{state};
  int i = 0;
  for (auto _ : state) frame([&] { shop.OnClick_Tap(1 + i++ % 4); });
}
void TryOnCharacter(benchmark::State& state) {
  CharacterShopUI& page = *Shop(int(eShopType::Character)).CharacterShop;
  const auto& all = Catalogue::Get().characters;
  FrameMeasurement frame{state};
  size_t i = 0;
  for (auto _ : state) frame([&] { page.SelectItem(all[i++ % all.size()], false); });
}
void OpenItemInfo(benchmark::State& state) {
  Shop(int(eShopType::Weapon));
  FrameMeasurement frame{state};
  size_t i = 0;
  for (auto _ : state)
    frame([&] {
      UIManager::CloseUI<Popup_Info>();
      UIManager::OpenUI<Popup_Info>(Weapons()[i++ % Weapons().size()]);
    });
}
// Memory growth from the tenth to the sixtieth visit, in kilobytes.
void FiftyVisits(benchmark::State& state) {
  LobbyShopUI& shop = Shop(int(eShopType::Weapon));
  const auto visit = [&] {
    for (int page = 1; page < 5; ++page) shop.OnClick_Tap(page), World::Frame(1. / 60), Ui::Draw();
    shop.OnClose();
    UIManager::OpenUI<LobbyShopUI>();
  };
  for (int i = 0; i < 10; ++i) visit();
  const size_t before = mallinfo2().uordblks;
  for (auto _ : state)
    for (int i = 0; i < 50; ++i) visit();
  state.counters["growth_kb"] = (double(mallinfo2().uordblks) - double(before)) / 1024;
}
}  // namespace
BENCHMARK(OpenShop)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(ChangePage)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(TryOnCharacter)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(OpenItemInfo)->Unit(benchmark::kMillisecond)->Iterations(200);
BENCHMARK(FiftyVisits)->Unit(benchmark::kMillisecond)->Iterations(1);
