#pragma once
#include <benchmark/benchmark.h>

#include "engine/core/log.h"
#include "engine/render/pictures/picture.h"
#include "engine/ui/ui.h"
#include "frame_costs.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/language.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/tutorial/tutorial.h"
#include "game/start/home/lobby_main_ui.h"

// The lobby of a player who owns this number of items, without rendering.
inline void GiveItems(int things) {
  LobbyUserData& user = UserInfo::MutableUser();
  user.Init();
  CSVManager& tables = CSVManager::Instance();
  for (int i = 0; i < things; ++i) {
    const CSVList table = i % 3 ? CSVList::Weapon : CSVList::Equipitems;
    const auto code = tables.GetStringItem(table, i % int(tables.Rows(table)), "ITEMCODE").value_or("");
    user.xq_item[i + 1] = {.iasn = i + 1, .itemcode = code, .duration = 10000, .timeleft = permanentDays};
  }
  user.xq_ware = {{1, {2}}, {2, {3}}};
  user.fg_usn = 1000;
  user.xq_character = {{.ig_usn = 1000, .army = 1}};
  Tutorial::tutorial_Type = Tutorial::Tutorial_Type::Release;
}
inline void BeginLobby(int things) {
  static const bool begun = (Content::Open("content"), Markup::LoadTheme("theme"), Log::Quiet(true),
                             CSVManager::Instance().ReadAllCsv(), TLanguageManager::Init(), Ui::Begin(), true);
  (void)begun;
  Picture::isSynchronous = false;  // as in the game
  World::Reset();
  UIManager::DestroyAll();
  Template::Load("Core/Canvas")->Make(&World::Root());
  Template::Load("parts/lobby_set")->Make(&World::Root());
  GiveItems(things);
  UIManager::OpenUI<Lobby_MainUI>();
  World::Frame(1. / 60);
}

// "max_ms" is the slowest frame; at 60 frames per second, one lasts 16 ms.
struct FrameMeasurement {
  benchmark::State& state;
  FrameCosts costs{CLOCK_THREAD_CPUTIME_ID};
  ~FrameMeasurement() { state.counters["max_ms"] = costs.Percentile(.9999); }
  template <class Change>
  void operator()(Change change) {
    costs.Begin();
    change();
    World::Frame(1. / 60);
    Ui::Draw();
    costs.End();
  }
};
