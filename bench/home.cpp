#include <benchmark/benchmark.h>

#include "engine/ui/ui.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/common/lobby_character.h"

struct Lobby_MainUI;

// The cost of a frame of the lobby's home, with the character in its yard, without rendering.
static void Home(benchmark::State& state) {
  Content::Open("content");
  Markup::LoadTheme("theme");
  CSVManager::Instance().ReadAllCsv();
  TLanguageManager::Init();
  Ui::Begin();
  Template::Load("Core/Canvas")->Make(&World::Root());
  Template::Load("parts/lobby_set")->Make(&World::Root());
  LobbyUserData& user = UserInfo::MutableUser();
  user.nick = "Veteran";
  user.fg_usn = 1;
  user.xq_character = {{.ig_usn = 1, .army = 1}};
  user.xq_item[5] = {.iasn = 5, .itemcode = "A0110", .duration = 10000};
  user.xq_ware.resize(1);
  user.xq_ware[0].iware[0] = 5;
  UIManager::OpenUI(ScreenOf<Lobby_MainUI>());
  if (!LobbyCharacter::Instance()->characterObj) state.SkipWithError("the character is missing");
  for (auto _ : state) {
    World::Frame(1. / 60);
    Ui::Draw();
  }
  World::Reset();
}
BENCHMARK(Home)->Iterations(3600)->Unit(benchmark::kMicrosecond);
