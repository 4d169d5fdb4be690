#include <benchmark/benchmark.h>

#include "engine/render/scene/drawing.h"
#include "engine/ui/ui.h"
#include "engine/ui/widgets.h"

// The cost of screens without rendering, which bench_drawing measures.
using namespace engine;

namespace {
Object& Screen(const std::string& xml) {
  static std::vector<std::shared_ptr<Template>> kept;
  static const bool begun = (Content::Open("content"), Markup::LoadTheme("theme"), Ui::Begin(), true);
  (void)begun;
  World::Reset();
  Canvas* canvas = World::Make("Canvas")->Add<Canvas>();
  kept.push_back(Template::Read({"bench.xml", xml}));
  kept.back()->Make(&canvas->object());
  return canvas->object();
}
void Frame() {
  World::Frame(1. / 60);
  Ui::Draw();
  Drawing::Frame();
}
const std::string card =
    R"xml(<Image times="60" size="200 100"><Image sprite="Images/UI/star" size="60 60"/><Label text="player {i}"/><Label text="12,500" at="0 -30"/>
  <Image size="100 4" at="0 40"/><Image size="100 4" at="0 30"/><Button size="60 30"/><Label text="K 14 D 3"/></Image>)xml";

void UnchangedScreen(benchmark::State& state) {
  Screen("<Panel size=\"1920 1080\">" + card + "</Panel>");
  Frame();
  for (auto _ : state) Frame();
}
void ChangedScreen(benchmark::State& state) {  // one number changes
  Object& o = Screen("<Panel size=\"1920 1080\"><Label/>" + card + "</Panel>");
  Ref<Label> label = o.GetInDescendants<Label>();
  int i = 0;
  for (auto _ : state) label->SetText(std::to_string(i++ % 100)), Frame();
}
void ScrolledList(benchmark::State& state) {  // 500 rows
  Object& o = Screen(
      R"xml(<ScrollView size="800 800"><Column id="content" style="rows"><Button style="row" times="500"><Label text="row {i}"/>
    <Label text="Somchai" at="-100 0"/><Image sprite="Images/UI/star" size="40 40"/></Button></Column></ScrollView>)xml");
  Ref<ScrollView> list = o.GetInDescendants<ScrollView>();
  int i = 0;
  for (auto _ : state) list->SetNormalizedPosition({0, float(i++ % 1000) / 1000}), Frame();
}
}  // namespace
BENCHMARK(UnchangedScreen);
BENCHMARK(ChangedScreen);
BENCHMARK(ScrolledList);
