#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/app/data_folder.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/window.h"
#include "engine/ui/ui.h"
#include "game/ui/ui_manager.h"

// What a screen costs when it is opened: for the first time, template and pictures included, and again. One picture of
// the game lasts 16 ms.

static void Frame() {
  World::Frame(1. / 60);
  Ui::Draw();
  Drawing::Frame();
  Graphics::Get().Read(nullptr);  // waits for it, as a window does
}
static void Open(benchmark::State& state, eUItype type) {
  for (auto _ : state) {
    UIManager::OpenUI(type);
    Frame();
    state.PauseTiming();
    UIManager::CloseUI(type);
    Frame();
    state.ResumeTiming();
  }
  if (!World::Faults().empty()) state.SkipWithError("it cannot be opened here");
}

int main(int count, char** words) {
  benchmark::Initialize(&count, words);
  DataFolder::Open(std::filesystem::temp_directory_path() / "saltyard-bench");
  Content::Open("content");
  Markup::UseStyles("theme");
  Ui::Begin();
  Window::Open("bench", false);
  Template::Load("Core/Canvas")->Make(&World::Root());
  UIManager::SetResolution();
  for (int i = 0; i < 10; ++i) Frame();
  for (eUItype type :
       {eUItype::TextUI, eUItype::TitleUI, eUItype::LoadingUI, eUItype::DownloadUI, eUItype::InspectionUI, eUItype::NoticeUI,
        eUItype::Popup_ReadyTextUI, eUItype::Popup_Notice, eUItype::Popup_LoadingUI, eUItype::TeamsOfServiceUI, eUItype::Popup_BanNoticeUI})
    for (const char* when : {"/first", "/again"}) {
      auto* one = benchmark::RegisterBenchmark((NameOf(type) + when).c_str(), Open, type)->Unit(benchmark::kMillisecond);
      one->Iterations(when == std::string("/first") ? 1 : 30);
    }
  benchmark::RunSpecifiedBenchmarks();
  World::Reset();
}
