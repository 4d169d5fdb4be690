// A full match: sixteen armed characters in costumes run in a yard, seen by a player who holds a gun. Measures the
// frame and the client's own part of it; `bench_drawing --picture out.png` saves the picture.
#include <benchmark/benchmark.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/animation/animator.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/models/renderer.h"
#include "engine/render/scene/camera.h"
#include "engine/render/scene/drawing.h"
#include "game/match/characters/equip_manager.h"

using namespace engine;

namespace {
// Adds a character that runs on the spot, armed and in costume.
void AddBody(const std::string& character, glm::vec3 at, float yaw, int look) {
  static const std::vector<std::string> clothes[] = {
      {"B2004", "B2016", "B2021"}, {"B2001", "B2014"}, {"B2005", "B2017", "B2028"}, {"B2018"},
      {"B2009", "B2027", "B2029"}, {"B2019"},          {"B2002", "B2015", "B2035"}, {}};
  const Ref<Object> body = EquipManager::Create(character);
  body->SetPosition(at);
  body->SetAngles({0, yaw, 0});
  const Ref<Equip3> looks = body->Get<Equip3>();
  EquipManager::SetCloth(*looks, clothes[look % 8]);
  EquipManager::SetWeapon(*looks, look % 3 ? "A0110" : "A0220");
  EquipManager::SetTeam(*looks, look % 2 ? Colour(.18f, .5f, .84f) : Colour(.85f, .25f, .2f));
  const Ref<Animator> animator = body->GetInDescendants<Animator>();
  animator->machine = AssetCache::Load<StateMachine>("animations/Body");
  animator->SetAll("MoveSpeed=1");
}

// As much as a match's HUD contains: panels, and small pictures in place of letters.
FlatMesh Hud() {
  FlatMesh mesh;
  const AtlasRegion letter = AssetCache::Load<Picture>("effects/dot")->RegionFor({12, 12});
  auto add = [&](glm::vec2 at, glm::vec2 size, glm::u8vec4 colour) {
    const auto first = uint32_t(mesh.vertices.size());
    for (glm::vec2 corner : {glm::vec2(0, 0), {1, 0}, {1, 1}, {0, 1}})
      mesh.vertices.push_back({{at + corner * size, 0},
                               glm::mix(glm::vec2(letter.uv), glm::vec2(letter.uv.z, letter.uv.w), corner),
                               colour});
    for (uint32_t i : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + i);
  };
  for (int i = 0; i < 13; ++i) add({20 + i % 7 * 134, i < 7 ? 14 : 470}, {118, 56}, {10, 14, 22, 150});
  for (int i = 0; i < 350; ++i)
    add({24 + i % 70 * 13, 20 + i / 70 % 2 * 22 + i / 140 * 230}, {9, 13}, {235, 240, 250, 255});
  mesh.ranges = {{.texture = letter.texture, .first = 0, .count = uint32_t(mesh.indices.size())}};
  return mesh;
}

struct Match {
  FlatMesh hud = Hud();

  Match() {
    Screen::SetSize({960, 540});
    World::Frame(0);
    Template::Load("scenes/yard")->Make();
    const glm::vec2 places[] = {{-3.6f, -3}, {-1.6f, -2.4f}, {4, -1.4f}, {6.2f, -1}, {-4.2f, 3}, {-1.9f, 3.4f},
                                {-2.4f, 6},  {.8f, 4.6f},    {2, 2.2f},  {1.8f, 6},  {3.4f, 8},  {4.4f, 5},
                                {6, 4},      {-6.8f, 5},     {8.6f, 2},  {5.4f, 11}};
    const char* who[] = {"SAS", "DELTA",      "SSD",  "ROKMC", "SPETSNAZ", "GIGN", "PSU",  "SWAT",
                         "KSF", "FORCERECON", "GSG9", "SASR",  "SDU",      "SRG",  "SIAM", "EID"};
    for (int i = 0; i < 16; ++i) AddBody(who[i], glm::vec3(places[i].x, 0, places[i].y), float(150 + i * 67 % 120), i);
    Object* eye = World::Make("eye");
    eye->SetPosition({0, 1.6f, -7});
    eye->SetAngles({3, 2, 0});
    auto* camera = eye->Add<Camera>();
    camera->layers = ~MaskOf({Layer::FirstPerson});
    Object* hand = World::Make("hand", eye);
    auto* near = hand->Add<Camera>();
    near->layers = MaskOf({Layer::FirstPerson});
    near->fieldOfView = 48;
    near->nearClip = .02f;
    near->order = 1;
    near->clear = Camera::Clear::Depth;
    hand->SetLayer(int(Layer::FirstPerson));
    Object* gun = World::Make("gun", hand);
    gun->SetLocalPosition({.11f, -.19f, .32f});
    gun->SetLayer(int(Layer::FirstPerson));
    gun->Add<ModelRenderer>()->SetModel(AssetCache::Load<Model>("models/rifle"));
    Step();
  }
  void Draw() {
    Flat::AddOverlay(hud, glm::ortho(0.f, 960.f, 0.f, 540.f));
    Drawing::Frame();
  }
  void Step() { World::Frame(1. / 60); }
};
Match& TheMatch() {
  static Match match;
  return match;
}

void Pose(benchmark::State& state) {
  for (auto _ : state) TheMatch().Step();
}
BENCHMARK(Pose);

void Frame(benchmark::State& state, bool drawn) {
  if (!drawn) Window::Close();
  else if (!Window::IsOpen() && !Window::Open("bench", false)) return state.SkipWithError("no graphics available");
  Graphics& graphics = Graphics::Get();
  TheMatch();
  for (int i = 0; i < 10; ++i) TheMatch().Draw();
  graphics.calls = graphics.triangles = 0;
  TheMatch().Draw();
  state.counters["calls"] = graphics.calls;
  state.counters["triangles"] = graphics.triangles;
  for (auto _ : state) {
    TheMatch().Step();
    TheMatch().Draw();
    Window::Present();
  }
}
}  // namespace

int main(int argc, char** argv) {
  Content::Open("content");
  const std::string_view what = argc > 1 ? argv[1] : "";
  if (what == "--picture" && argc > 2) {
    Screen::SetSize({960, 540});
    World::Frame(0);
    if (!Window::Open("bench", false)) return 1;
    Drawing::samples = 4;
    TheMatch();
    Drawing::Frame();
    return Window::SavePicture(argv[2]) ? 0 : 1;
  }
  benchmark::Initialize(&argc, argv);
  benchmark::RegisterBenchmark("Frame", Frame, true)->Unit(benchmark::kMillisecond)->UseRealTime();
  benchmark::RegisterBenchmark("FrameWithoutGraphics", Frame, false)->Unit(benchmark::kMillisecond);
  benchmark::RunSpecifiedBenchmarks();
}
