// A full match: sixteen armed bodies in eight looks run about a yard, as the player sees it, gun in hand. Measures the frame and
// the client's own part of it; `bench_drawing --picture out.png` shows what is drawn.
#include <benchmark/benchmark.h>

#include <cstring>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/assets/template.h"
#include "engine/core/layers.h"
#include "engine/core/world.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"

using namespace engine;

namespace {
Asset<Model> ModelOf(const char* path) { return AssetCache::Load<Model>(path); }
ModelRenderer* AddModel(Object* parent, const char* path, glm::vec3 at = {}, Object* skeleton = nullptr) {
  Object* o = World::Make(path, parent);
  o->SetLocalPosition(at);
  o->SetLayer(parent->Layer());
  auto* renderer = o->Add<ModelRenderer>();
  renderer->SetSkeleton(skeleton);
  renderer->SetModel(ModelOf(path));
  return renderer;
}

glm::quat Facing(glm::vec3 down, glm::vec3 forward) {
  const glm::vec3 y = -glm::normalize(down), z = glm::normalize(forward - y * glm::dot(forward, y));
  return glm::quat_cast(glm::mat3(glm::cross(y, z), y, z));
}

struct Arms {  // all directions and places as seen from the chest
  Object *upper, *fore, *hand;
  void Reach(glm::vec3 wrist, glm::vec3 elbowTowards, glm::vec3 thumb, glm::vec3 fingers) const {
    constexpr float a = .27f, b = .25f;
    const glm::vec3 from = upper->LocalPosition(), way = wrist - from, d = glm::normalize(way);
    const float length = std::min(glm::length(way), (a + b) * .995f), along = (a * a - b * b + length * length) / (2 * length);
    const glm::vec3 out = glm::normalize(elbowTowards - d * glm::dot(elbowTowards, d));
    const glm::vec3 elbow = from + d * along + out * std::sqrt(std::max(0.f, a * a - along * along));
    const glm::quat u = Facing(elbow - from, -out), f = Facing(from + d * length - elbow, -out), h = Facing(fingers, thumb);
    upper->SetLocalRotation(u);
    fore->SetLocalRotation(glm::inverse(u) * f);
    hand->SetLocalRotation(glm::inverse(f) * h);
  }
};

class Body {
 public:
  Body(glm::vec3 at, float yaw, int look) {
    root = World::Make("Body");
    root->SetPosition(at);
    root->SetAngles({0, yaw, 0});
    skeleton = Template::Load("parts/skeleton")->Make(root);
    static constexpr glm::vec3 cloths[] = {{1, 1, 1}, {.75f, .85f, .8f}, {.8f, .85f, 1}, {1.1f, 1, .85f}};
    const Colour cloth(glm::vec4(cloths[look % 4], 1));
    const Colour team = look % 2 ? Colour(.18f, .5f, .84f) : Colour(.85f, .25f, .2f);
    for (const char* part : {"models/man/masked_head", "models/man/upperbody", "models/man/rightarm", "models/man/righthand",
                             "models/man/leftarm", "models/man/lefthand", "models/man/legs", "models/man/rightfoot", "models/man/leftfoot",
                             "models/gear/helmet", "models/gear/goggles", "models/gear/vest", "models/gear/backpack"}) {
      if (look >= 4 && !std::strcmp(part, "models/gear/backpack")) continue;
      ModelRenderer* r = AddModel(root, part, {}, skeleton);
      r->colour = cloth;
      r->team = team;
    }
    Object* chest = Bone("Bip01 Spine2");
    const glm::vec3 gun(.10f, .165f, .30f);
    AddModel(chest, look % 3 ? "models/rifle" : "models/pistol", gun)->object().SetLocalAngles({3, -4, 0});
    Arms{Bone("Bip01 R UpperArm"), Bone("Bip01 R Forearm"), Bone("Bip01 R Hand")}.Reach(gun + glm::vec3(.032f, -.02f, -.105f),
                                                                                        {.9f, -1, -.1f}, {0, 1, .2f}, {-.12f, -.25f, 1});
    Arms{Bone("Bip01 L UpperArm"), Bone("Bip01 L Forearm"), Bone("Bip01 L Hand")}.Reach(gun + glm::vec3(-.035f, .022f, .16f), {-.5f, -1, 0},
                                                                                        {0, 1, 0}, {.35f, .1f, 1});
    int i = 0;
    for (const char* name : {"Bip01 Pelvis", "Bip01 Spine", "Bip01 Spine2", "Bip01 Neck", "Bip01 Head", "Bip01 R Thigh", "Bip01 R Calf",
                             "Bip01 R Foot", "Bip01 L Thigh", "Bip01 L Calf", "Bip01 L Foot"})
      bones[i++] = Bone(name);
  }
  void Pose(float t) {
    const float s = std::sin(t), c = std::cos(t);
    const glm::vec3 turns[] = {{0, 6 * s, 0},       {4, -4 * s, 0}, {6, -4 * s, 0},  {-8, 2 * s, 0},      {0, 0, 0},     {-34 * s, 0, 2},
                               {30 + 26 * c, 0, 0}, {6 * s, 0, 0},  {34 * s, 0, -2}, {30 - 26 * c, 0, 0}, {-6 * s, 0, 0}};
    for (int i = 0; i < 11; ++i) bones[i]->SetLocalAngles(turns[i]);
    bones[0]->SetLocalPosition({0, .93f + .02f * std::cos(2 * t), 0});
  }
  Object* root;

 private:
  Object* Bone(const char* name) { return skeleton->Find(name); }
  Object* skeleton;
  Object* bones[11];
};

// As much as a match's screen has: panels, and small pictures in place of letters.
FlatMesh Hud() {
  FlatMesh mesh;
  const PicturePlace letter = AssetCache::Load<Picture>("effects/dot")->Drawn({12, 12});
  auto add = [&](glm::vec2 at, glm::vec2 size, glm::u8vec4 colour) {
    const auto first = uint32_t(mesh.vertices.size());
    for (glm::vec2 corner : {glm::vec2(0, 0), {1, 0}, {1, 1}, {0, 1}})
      mesh.vertices.push_back(
          {{at + corner * size, 0}, glm::mix(glm::vec2(letter.uv), glm::vec2(letter.uv.z, letter.uv.w), corner), colour});
    for (uint32_t i : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + i);
  };
  for (int i = 0; i < 13; ++i) add({20 + i % 7 * 134, i < 7 ? 14 : 470}, {118, 56}, {10, 14, 22, 150});
  for (int i = 0; i < 350; ++i) add({24 + i % 70 * 13, 20 + i / 70 % 2 * 22 + i / 140 * 230}, {9, 13}, {235, 240, 250, 255});
  mesh.ranges = {{.texture = letter.texture, .first = 0, .count = uint32_t(mesh.indices.size())}};
  return mesh;
}

struct Match {
  std::vector<Body> bodies;
  FlatMesh hud = Hud();
  float time = 0;

  Match() {
    Screen::SetSize({960, 540});
    World::Frame(0);
    Template::Load("scenes/yard")->Make();
    const glm::vec2 places[] = {{-3.6f, -3}, {-1.6f, -2.4f}, {4, -1.4f}, {6.2f, -1}, {-4.2f, 3}, {-1.9f, 3.4f}, {-2.4f, 6}, {.8f, 4.6f},
                                {2, 2.2f},   {1.8f, 6},      {3.4f, 8},  {4.4f, 5},  {6, 4},     {-6.8f, 5},    {8.6f, 2},  {5.4f, 11}};
    for (int i = 0; i < 16; ++i) bodies.emplace_back(glm::vec3(places[i].x, 0, places[i].y), float(150 + i * 67 % 120), i % 8);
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
    AddModel(hand, "models/rifle", {.11f, -.19f, .32f})->object().SetLocalAngles({-1, -3, 0});
    Step();
  }
  void Draw() {
    Flat::OverAll(hud, glm::ortho(0.f, 960.f, 0.f, 540.f));
    Drawing::Frame();
  }
  void Step() {
    time += .1f;
    for (size_t i = 0; i < bodies.size(); ++i) bodies[i].Pose(time + float(i) * 1.7f);
  }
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
  else if (!Window::IsOpen() && !Window::Open("bench", false)) return state.SkipWithError("no graphics here");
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

int main(int count, char** words) {
  Content::Open("content");
  const std::string_view what = count > 1 ? words[1] : "";
  if (what == "--picture" && count > 2) {
    Screen::SetSize({960, 540});
    World::Frame(0);
    if (!Window::Open("bench", false)) return 1;
    Drawing::samples = 4;
    TheMatch();
    Drawing::Frame();
    return Window::SavePicture(words[2]) ? 0 : 1;
  }
  benchmark::Initialize(&count, words);
  benchmark::RegisterBenchmark("Frame", Frame, true)->Unit(benchmark::kMillisecond)->UseRealTime();
  benchmark::RegisterBenchmark("FrameWithoutGraphics", Frame, false)->Unit(benchmark::kMillisecond);
  benchmark::RunSpecifiedBenchmarks();
}
