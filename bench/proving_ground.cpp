// The proving ground with its sixteen fighters: what a frame costs the client, and what it takes to draw it. Best figures count;
// others may be using the machine.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "engine/audio/audio.h"
#include "engine/input/devices.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/ui.h"
#include "game/engine.h"

namespace {
void Play() {
  Devices::Frame();
  World::Frame(1. / 60);
  Ui::Draw();
}
void Prepare() {
  static const bool once = [] {
    Content::Open("content");
    Markup::UseStyles("theme");
    Ui::Begin();
    Screen::SetSize({960, 540});
    Audio::Open(Audio::Clock::Game);
    World::ChangeScene([] { return Template::Load("scenes/proving_ground")->MakeDetached(); });
    return true;
  }();
  (void)once;
  for (int i = 0; i < 200; ++i) Play(), Drawing::Frame();
}

// All but the graphics side of it; the median of a minute.
void OwnWork(benchmark::State& state) {
  Window::Close();
  Prepare();
  std::vector<double> times;
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    Play();
    Drawing::Frame();
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  std::sort(times.begin(), times.end());
  state.counters["median_ms"] = times[times.size() / 2];
  state.counters["worst_ms"] = times.back();
}
void Drawn(benchmark::State& state) {
  if (!Window::Open("bench", false)) return state.SkipWithError("no graphics here");
  Prepare();
  double best = 1e9;
  Graphics::Get().calls = Graphics::Get().triangles = 0;
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    Play();
    Drawing::Frame();
    Window::Present();
    best = std::min(best, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  state.counters["best_ms"] = best;
  state.counters["calls"] = double(Graphics::Get().calls) / double(state.iterations());
  state.counters["triangles"] = double(Graphics::Get().triangles) / double(state.iterations());
}
BENCHMARK(OwnWork)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK(Drawn)->Iterations(600)->Unit(benchmark::kMillisecond)->UseRealTime();
}  // namespace
