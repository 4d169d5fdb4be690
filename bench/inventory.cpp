#include <benchmark/benchmark.h>

#include "engine/core/log.h"
#include "engine/render/pictures/picture.h"
#include "engine/ui/ui.h"
#include "frame_costs.h"
#include "game/data/csv_manager.h"
#include "game/data/language.h"
#include "game/inventory/inventory_ui.h"
#include "game/lobby/lobby_main_ui.h"
#include "game/ui/ui_manager.h"

// The inventory of somebody who owns 300 things, without the drawing itself. "longest" is the worst frame in
// milliseconds; one of sixty a second lasts 16.
namespace {
void Own(int things) {
  LobbyUserData& user = UserInfo::User();
  user.Init();
  CSVManager& tables = CSVManager::Instance();
  for (int i = 0; i < things; ++i) {
    const CSVList table = i % 3 ? CSVList::Weapon : CSVList::Equipitems;
    const auto code = tables.GetStringItem(table, i % int(tables.Rows(table)), "ITEMCODE").value_or("");
    user.xq_item[i + 1] = {.iasn = i + 1, .itemcode = code, .duration = 10000, .timeleft = forEver};
  }
  user.xq_ware = {{1, {2}}, {2, {3}}};
  user.fg_usn = 1000;
  user.xq_character = {{.ig_usn = 1000, .army = 1}};
}
InventoryUI& Lobby() {
  static const bool begun = (Content::Open("content"), Markup::UseStyles("theme"), Log::Quiet(true),
                             CSVManager::Instance().ReadAllCsv(), TLanguageManager::Init(), Ui::Begin(), true);
  (void)begun;
  Picture::portraitsAtOnce = false;  // as while somebody plays
  World::Reset();
  UIManager::DestroyAll();
  Template::Load("Core/Canvas")->Make(&World::Root());
  Template::Load("parts/lobby_set")->Make(&World::Root());
  Own(300);
  UIManager::OpenUI<Lobby_MainUI>();
  World::Frame(1. / 60);
  return *UIManager::OpenUI<InventoryUI>();
}
struct Frames {
  benchmark::State& state;
  FrameCosts costs{CLOCK_THREAD_CPUTIME_ID};
  ~Frames() { state.counters["longest"] = costs.Of(.9999); }
  template <class Change>
  void operator()(Change change) {
    costs.Begin();
    change();
    World::Frame(1. / 60);
    Ui::Draw();
    costs.End();
  }
};

void Opens(benchmark::State& state) {
  Frames frame{state};
  for (auto _ : state) {
    state.PauseTiming();
    InventoryUI* screen = nullptr;
    Lobby().OnClose();
    state.ResumeTiming();
    frame([&] { (screen = UIManager::OpenUI<InventoryUI>().get())->OpenMenu(0); });
    for (int i = 0; i < 5; ++i) frame([] {});
  }
}
void Scrolls(benchmark::State& state) {
  InventoryUI& screen = Lobby();
  screen.OpenMenu(0);
  Frames frame{state};
  int i = 0;
  for (auto _ : state)
    frame([&] { screen.list->UseScrollerView->SetNormalizedPosition({0, std::abs(float(i++ % 400) / 200 - 1)}); });
}
void Dresses(benchmark::State& state) {  // the first tap on each piece reads its models
  InventoryUI& screen = Lobby();
  screen.OpenMenu(2);
  Frames frame{state};
  int i = 0;
  for (auto _ : state)
    frame([&] {
      const XQ_ITEM& item = *UserInfo::User().xq_item.Find(i++ % 100 * 3 + 1);
      screen.Equip(Possession::Of(item));
    });
}
void Arms(benchmark::State& state) {
  InventoryUI& screen = Lobby();
  screen.OpenMenu(0);
  Frames frame{state};
  int i = 0;
  for (auto _ : state)
    frame([&] {
      const XQ_ITEM& item = *UserInfo::User().xq_item.Find(i++ % 100 * 3 + 2);
      screen.Equip(Possession::Of(item));
    });
}
}  // namespace
BENCHMARK(Opens)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(Scrolls)->Unit(benchmark::kMillisecond)->Iterations(2000);
BENCHMARK(Dresses)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(Arms)->Unit(benchmark::kMillisecond)->Iterations(400);
