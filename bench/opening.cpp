#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/app/data_folder.h"
#include "engine/core/log.h"
#include "engine/render/gl/window.h"
#include "engine/render/pictures/picture.h"
#include "engine/ui/ui.h"
#include "game/ground/data/language.h"
#include "game/ground/ui/ui_manager.h"

// What a screen costs when it is opened, template and pictures included, and when it is opened again. The drawing
// itself is measured by bench_drawing. One picture of the game lasts 16 ms.
static void Open(benchmark::State& state, const ScreenName& screen) {
  for (auto _ : state) {
    UIManager::OpenUI(screen);
    World::Frame(1. / 60);
    Ui::Draw();
    state.PauseTiming();
    UIManager::CloseUI(screen);
    World::Frame(1. / 60);
    Ui::Draw();
    state.ResumeTiming();
  }
}

int main(int count, char** words) {
  benchmark::Initialize(&count, words);
  DataFolder::Open(std::filesystem::temp_directory_path() / "saltyard-bench");
  Content::Open("content");
  Markup::UseStyles("theme");
  TLanguageManager::Init();
  Ui::Begin();
  Log::Quiet(true);
  Window::Open("bench", false);
  Picture::allAtOnce = false;  // as while somebody plays
  Template::Load("Core/Canvas")->Make(&World::Root());
  UIManager::SetResolution();
  World::Frame(1. / 60);
  AssetCache::Load<Picture>("Images/Shop/Weapon/Anvil")->Drawn({64, 64});  // the title has drawn solids before
  for (const std::string& path : Content::List("", {".xml"})) {
    const ScreenName screen{path.substr(path.rfind('/') + 1)};
    if (!ReadableAs<ScreenName>(screen.text) || screen.text == "ResultUI") continue;  // that needs a match
    for (auto [when, times] : {std::pair("/first", 1), {"/again", 30}})
      benchmark::RegisterBenchmark((screen.text + when).c_str(), Open, screen)
          ->Unit(benchmark::kMillisecond)
          ->Iterations(times);
  }
  benchmark::RunSpecifiedBenchmarks();
  World::Reset();
}
