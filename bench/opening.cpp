#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/app/data_folder.h"
#include "engine/core/log.h"
#include "engine/render/gl/window.h"
#include "engine/render/pictures/picture.h"
#include "engine/ui/ui.h"
#include "game/common/data/language.h"
#include "game/common/ui/ui_manager.h"

// The cost of opening a screen for the first time, including its template and pictures, and of opening it again.
// Rendering is measured by bench_drawing. At 60 frames per second, a frame lasts 16 ms.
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

int main(int argc, char** argv) {
  benchmark::Initialize(&argc, argv);
  DataFolder::Open(std::filesystem::temp_directory_path() / "saltyard-bench");
  Content::Open("content");
  Markup::LoadTheme("theme");
  TLanguageManager::Init();
  Ui::Begin();
  Log::Quiet(true);
  Window::Open("bench", false);
  Picture::isSynchronous = false;  // as in the game
  Template::Load("Core/Canvas")->Make(&World::Root());
  UIManager::SetResolution();
  World::Frame(1. / 60);
  // The title has already rendered 3D models.
  AssetCache::Load<Picture>("Images/Shop/Weapon/Anvil")->RegionFor({64, 64});
  for (const std::string& path : Content::List("", {".xml"})) {
    const ScreenName screen{path.substr(path.rfind('/') + 1)};
    if (!ReadableAs<ScreenName>(screen.text) || screen.text == "ResultUI") continue;  // it needs a match
    for (auto [when, times] : {std::pair("/first", 1), {"/again", 30}})
      benchmark::RegisterBenchmark((screen.text + when).c_str(), Open, screen)
          ->Unit(benchmark::kMillisecond)
          ->Iterations(times);
  }
  benchmark::RunSpecifiedBenchmarks();
  World::Reset();
}
