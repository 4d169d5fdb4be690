#include "game/lobby/inventory/inventory_ui.h"

#include "lobby.h"

// The inventory of a player who owns 300 items.
namespace {
InventoryUI& Lobby() {
  BeginLobby(300);
  return *UIManager::OpenUI<InventoryUI>();
}
void OpenInventory(benchmark::State& state) {
  FrameMeasurement frame{state};
  for (auto _ : state) {
    state.PauseTiming();
    InventoryUI* screen = nullptr;
    Lobby().OnClose();
    state.ResumeTiming();
    frame([&] { (screen = UIManager::OpenUI<InventoryUI>().get())->OpenMenu(0); });
    for (int i = 0; i < 5; ++i) frame([] {});
  }
}
void ScrollInventory(benchmark::State& state) {
  InventoryUI& screen = Lobby();
  screen.OpenMenu(0);
  FrameMeasurement frame{state};
  int i = 0;
  for (auto _ : state)
    frame([&] { screen.list->UseScrollerView->SetNormalizedPosition({0, std::abs(float(i++ % 400) / 200 - 1)}); });
}
void ChangeOutfit(benchmark::State& state) {  // the first tap on each item loads its models
  InventoryUI& screen = Lobby();
  screen.OpenMenu(2);
  FrameMeasurement frame{state};
  int i = 0;
  for (auto _ : state)
    frame([&] {
      const XQ_ITEM& item = *UserInfo::User().xq_item.Find(i++ % 100 * 3 + 1);
      screen.Equip(Possession::Of(item));
    });
}
void ChangeWeapon(benchmark::State& state) {
  InventoryUI& screen = Lobby();
  screen.OpenMenu(0);
  FrameMeasurement frame{state};
  int i = 0;
  for (auto _ : state)
    frame([&] {
      const XQ_ITEM& item = *UserInfo::User().xq_item.Find(i++ % 100 * 3 + 2);
      screen.Equip(Possession::Of(item));
    });
}
}  // namespace
BENCHMARK(OpenInventory)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(ScrollInventory)->Unit(benchmark::kMillisecond)->Iterations(2000);
BENCHMARK(ChangeOutfit)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(ChangeWeapon)->Unit(benchmark::kMillisecond)->Iterations(400);
