#include <benchmark/benchmark.h>

#include "engine/render/drawing.h"
#include "engine/ui/ui.h"
#include "game/frame/language.h"
#include "game/lobby/room_list_ui.h"
#include "game/ui/ui_manager.h"

// The fullest list of rooms, as it costs each frame beside the drawing itself, which bench_drawing measures.
namespace {
Room_Info Room(int id) {
  return {.room_id = uint16_t(id),
          .room_name = "Room of many words",
          .captain = "Somchai",
          .currentuser_count = uint8_t(id % 8),
          .maxuser_count = 16};
}
Lobby_WaitingRoomUI& List(int rooms) {
  static const bool begun = (Content::Open("content"), Markup::UseStyles("theme"), TLanguageManager::Init(), Ui::Begin(), true);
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
}

void ScrolledRooms(benchmark::State& state) {  // 500 of them
  Lobby_WaitingRoomUI& list = List(500);
  Ref<ScrollView> view = list.roomListParentTrans->GetAbove<ScrollView>();
  int i = 0;
  for (auto _ : state) view->SetNormalizedPosition({0, float(i++ % 1000) / 1000}), Frame();
}
void ChangingRooms(benchmark::State& state) {  // 200 of them, each ten times a second
  Lobby_WaitingRoomUI& list = List(200);
  uint8_t count = 0;
  int id = 0;
  for (auto _ : state) {
    for (int changes = 0; changes < 200 * 10 / 60; ++changes, id = (id + 1) % 200)
      list.ChangeRoom(uint16_t(id + 1), [&](Room_Info& room) { room.currentuser_count = ++count % 16; });
    Frame();
  }
}
void ListOfRoomsArrives(benchmark::State& state) {  // 500 where there was none
  for (auto _ : state) {
    List(500);
    Frame();
  }
}
}  // namespace
BENCHMARK(ScrolledRooms);
BENCHMARK(ChangingRooms);
BENCHMARK(ListOfRoomsArrives);
