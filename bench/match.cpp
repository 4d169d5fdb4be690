// Sixteen armed players run around on a real map and shoot, all of them in view: the client's own work in each frame,
// and the cost of rendering it.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "allocations.h"
#include "bench/frame_costs.h"
#include "engine/app/showroom.h"
#include "engine/audio/audio.h"
#include "engine/input/devices.h"
#include "engine/platform/platform.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/ui.h"
#include "game/match/characters/player_camera.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"

namespace {
// The other players, controlled by messages like the match server's: their positions ten times a second, and each shot.
struct Crowd {
  std::vector<Ref<Character>> all;
  int frame = 0;
  MoveAck move;
  FireAck shot;
  Packet packet;

  void Spawn() {
    constexpr uint16_t weapons[] = {110, 111, 112, 150};
    const auto& places = Ingame::instance->IndividualSpawnPosition;
    for (uint16_t i = 0; i < 15; ++i) {
      XQ_GAMEROOM_USERINFO player{
          .id = uint16_t(100 + i), .nickname = "player " + std::to_string(i), .country = uint16_t(1001 + i)};
      player.xq_equip_weapon_info = {{.primary_unique_id = weapons[i % 4]}};
      const Ref<Character> body = Character::CreateCharacter(player, *places[i % places.size()], false);
      body->InitializeWeapons(player);
      body->InitialzieEquipItem(player);
      body->SetTeamLook();
      all.push_back(body);
    }
    shot.hits = {{.normal = {0, 1, 0}, .hitBox = "ground", .layer = int(Layer::Ground)}};
  }
  template <class Message>
  void Receive(const Message& message) {
    packet.id = uint16_t(Message::id);
    packet.payload.clear();
    PacketWriter(packet.payload).Write(message);
    Network_Ingame::ReceiveInGameServer(packet);
  }
  void Shoot(const Character& body, const Weapon& weapon) {
    shot.user = body.Id;
    shot.weapon = weapon.OriginName;
    shot.hits[0].direction = body.object().Forward();
    shot.hits[0].point = body.object().Position() + shot.hits[0].direction * 9.f;
    Receive(shot);
  }
  void Update() {
    ++frame;
    for (size_t i = 0; i < all.size(); ++i) {
      Character& body = *all[i];
      if ((frame + int(i)) % 6 == 0) {
        const float angle = float(frame) / 60 + float(i), yaw = glm::degrees(angle);
        const glm::vec3 centre(float(i % 5) * 4 - 6, 0, 17 - float(i / 5) * 5);
        move.user = body.Id;
        move.position = centre + glm::vec3(std::sin(angle), 0, std::cos(angle)) * 2.f;
        move.yaw = yaw;
        move.directionX = 1;
        Receive(move);
      }
      const Ref<Weapon>& weapon = body.Inven->CurrentWeapon;
      if (weapon && (frame + int(i) * 5) % 60 < 30 && frame % 8 == 0) Shoot(body, *weapon);
    }
  }
};
Crowd crowd;

void Play() {
  crowd.Update();
  Character::MyPlayer->_PlayerCamera->RotateValue(8, 120);  // or the recoil would turn it upwards
  Devices::Press(Key::MouseLeft, crowd.frame % 100 < 60);
  Devices::Frame();
  World::Frame(1. / 60);
  Ui::Draw();
}
void Prepare() {
  static const bool once = [] {
    Content::Open("content");
    Markup::LoadTheme("theme");
    Ui::Begin();
    Screen::SetSize({1920, 1080});
    Audio::Open(Audio::Clock::Silent);
    Showroom::Open("ffa_RepairCenter");
    for (int i = 0; i < 10; ++i) World::Frame(1. / 60);
    crowd.Spawn();
    Character::MyPlayer->SetPosition({-9.5f, 3.1f, 18.6f}, {0, 120, 0});
    for (auto firstUses :
         {Drawing::PaintWarmUpSteps, Drawing::WarmUpSteps, Ui::WarmUpSteps})  // as behind the loading screen
      for (auto& step : firstUses()) step();
    return true;
  }();
  (void)once;
  for (int i = 0; i < 300; ++i) Play(), Drawing::Frame();
}

void OwnWork(benchmark::State& state) {
  Window::Close();
  // The defaults of the options are then the same, whichever benchmark runs first.
  Graphics::Get().isSoftwareRenderer = true;
  Prepare();
  FrameCosts all(CLOCK_THREAD_CPUTIME_ID), drawing(CLOCK_THREAD_CPUTIME_ID);
  size_t allocatingFrames = 0;
  for (auto _ : state) {
    PrintAllocations(true);
    const size_t before = Allocations();
    all.Begin();
    Play();
    drawing.Begin();
    Drawing::Frame();
    drawing.End();
    all.End();
    allocatingFrames += Allocations() != before;
    PrintAllocations(false);
  }
  state.counters["median_ms"] = all.Percentile(.5);
  state.counters["rendering_ms"] = drawing.Percentile(.5);
  state.counters["percentile_99_ms"] = all.Percentile(.99);
  state.counters["allocating_frames"] = double(allocatingFrames);
}
// Reports the processor time of this thread and of all threads, and the shortest real time of a frame.
void Drawn(benchmark::State& state) {
  Platform::Prepare();  // as the game does
  if (!Window::Open("bench", false)) return state.SkipWithError("no graphics available");
  Prepare();
  FrameCosts own(CLOCK_THREAD_CPUTIME_ID), all(CLOCK_PROCESS_CPUTIME_ID), time(CLOCK_MONOTONIC);
  Graphics::Get().calls = Graphics::Get().triangles = 0;
  for (auto _ : state) {
    for (FrameCosts* c : {&own, &all, &time}) c->Begin();
    Play();
    Drawing::Frame();
    Window::PresentLater();
    for (FrameCosts* c : {&own, &all, &time}) c->End();
  }
  state.counters["own_ms"] = own.Percentile(.5);
  state.counters["all_threads_ms"] = all.Percentile(.5);
  state.counters["min_time_ms"] = time.Percentile(0);
  state.counters["calls"] = double(Graphics::Get().calls) / double(state.iterations());
  state.counters["triangles"] = double(Graphics::Get().triangles) / double(state.iterations());
}
BENCHMARK(OwnWork)->Iterations(3600)->Unit(benchmark::kMillisecond);
// The processor time includes all threads. Compare that one while others use the machine.
BENCHMARK(Drawn)->Iterations(300)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}  // namespace
