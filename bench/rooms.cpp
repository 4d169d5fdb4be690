#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/render/gl/window.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/ui.h"
#include "game/common/data/language.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/rooms/room_list_ui.h"

// The cost of a frame with a very full list of rooms, with and without rendering.
namespace {
Room_Info Room(int id) {
  return {.room_id = uint16_t(id),
          .room_name = "Room of many words",
          .captain = "Somchai",
          .currentuser_count = uint8_t(id % 8),
          .maxuser_count = 16};
}
Lobby_WaitingRoomUI& List(int rooms) {
  static const bool begun =
      (Content::Open("content"), Markup::LoadTheme("theme"), TLanguageManager::Init(), Ui::Begin(), true);
  (void)begun;
  World::Reset();
  UIManager::DestroyAll();
  Template::Load("Core/Canvas")->Make(&World::Root());
  auto list = UIManager::GetUI<Lobby_WaitingRoomUI>(true);
  list->object().SetActive(true);
  for (int id = 1; id <= rooms; ++id) list->Add_Room_Dictionary(Room(id));
  return *list;
}
void Frame() {
  World::Frame(1. / 60);
  Ui::Draw();
  Drawing::Frame();
  if (Window::IsOpen()) Window::Present();
}
// "dropped" counts the frames that took longer than 1/60 s.
template <class Change>
void Run(benchmark::State& state, Change change) {
  Screen::SetSize({960, 540});  // as the game renders on a device with 1920 x 1080
  if (!state.range(0)) Window::Close();
  else if (!Window::IsOpen() && !Window::Open("bench", false)) return state.SkipWithError("no graphics available");
  for (int i = 0; i < 10; ++i) Frame();
  int dropped = 0;
  for (auto _ : state) {
    const auto begin = std::chrono::steady_clock::now();
    change();
    Frame();
    dropped += std::chrono::steady_clock::now() - begin > std::chrono::duration<double>(1. / 60);
  }
  state.counters["dropped"] = dropped;
}

void ScrollRooms(benchmark::State& state) {  // 500 rooms
  Lobby_WaitingRoomUI& list = List(500);
  Ref<ScrollView> view = list.roomListParentTrans->GetInAncestors<ScrollView>();
  int i = 0;
  Run(state, [&] { view->SetNormalizedPosition({0, float(i++ % 1000) / 1000}); });
}
void ChangeRooms(benchmark::State& state) {  // 200 rooms, each changing ten times a second
  Lobby_WaitingRoomUI& list = List(200);
  uint8_t count = 0;
  int id = 0;
  Run(state, [&] {
    for (int changes = 0; changes < 200 * 10 / 60; ++changes, id = (id + 1) % 200)
      list.ChangeRoom(uint16_t(id + 1), [&](Room_Info& room) { room.currentuser_count = ++count % 16; });
  });
}
void ReceiveRoomList(benchmark::State& state) {  // 500 rooms in an empty list
  for (auto _ : state) {
    List(500);
    Frame();
  }
}
}  // namespace
BENCHMARK(ScrollRooms)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(ChangeRooms)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(ReceiveRoomList)->Unit(benchmark::kMillisecond);
