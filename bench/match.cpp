// Sixteen armed players who run about on a real map and shoot: what a frame costs the client, and what it takes to draw
// it.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "allocations.h"
#include "engine/app/showroom.h"
#include "engine/audio/audio.h"
#include "engine/input/devices.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/ui.h"
#include "game/bodies/player_move.h"
#include "game/match/ingame.h"
#include "game/match/network_ingame.h"
#include "game/scenes/pooling_manager.h"
#include "game/weapons/inventory.h"

namespace {
// Others as the match's server tells of them: ten times a second where they are, and each shot.
struct Crowd {
  std::vector<Ref<Character>> all;
  int frame = 0;
  MoveAck move;
  FireAck shot;
  Packet packet;

  void Come() {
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
  void Tell(const Message& message) {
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
    Tell(shot);
  }
  void Go() {
    ++frame;
    for (size_t i = 0; i < all.size(); ++i) {
      Character& body = *all[i];
      if ((frame + int(i)) % 6 == 0) {
        const float angle = float(frame) / 60 + float(i), yaw = glm::degrees(angle);
        const glm::vec3 middle(float(i % 5) * 6 - 12, 0, float(i / 5) * 5 - 12);
        move.user = body.Id;
        move.position = middle + glm::vec3(std::sin(angle), 0, std::cos(angle)) * 4.f;
        move.yaw = yaw;
        move.directionX = 1;
        Tell(move);
      }
      const Ref<Weapon>& weapon = body.Inven->CurrentWeapon;
      if (weapon && (frame + int(i) * 5) % 60 < 30 && frame % 8 == 0) Shoot(body, *weapon);
    }
  }
};
Crowd crowd;

void Play() {
  crowd.Go();
  Devices::Press(Key::MouseLeft, crowd.frame % 100 < 60);
  Devices::Frame();
  World::Frame(1. / 60);
  Ui::Draw();
}
void Prepare() {
  static const bool once = [] {
    Content::Open("content");
    Markup::UseStyles("theme");
    Ui::Begin();
    Screen::SetSize({1920, 1080});
    Audio::Open(Audio::Clock::Game);
    Showroom::Open("ffa_RepairCenter");
    for (int i = 0; i < 10; ++i) World::Frame(1. / 60);
    crowd.Come();
    Devices::Press(Key::W, true);
    return true;
  }();
  (void)once;
  for (int i = 0; i < 300; ++i) Play(), Drawing::Frame();
}

void OwnWork(benchmark::State& state) {
  Window::Close();
  Prepare();
  std::vector<double> times;
  size_t costly = 0;
  for (auto _ : state) {
    TellAllocations(true);
    const size_t before = Allocations();
    const auto start = std::chrono::steady_clock::now();
    Play();
    Drawing::Frame();
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    costly += Allocations() != before;
    TellAllocations(false);
  }
  std::sort(times.begin(), times.end());
  state.counters["median_ms"] = times[times.size() / 2];
  state.counters["99_of_100_ms"] = times[times.size() * 99 / 100];
  state.counters["frames_that_allocate"] = double(costly);
}
void Drawn(benchmark::State& state) {
  if (!Window::Open("bench", false)) return state.SkipWithError("no graphics here");
  Prepare();
  std::vector<double> times;
  Graphics::Get().calls = Graphics::Get().triangles = 0;
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    Play();
    Drawing::Frame();
    Window::Present();
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  std::sort(times.begin(), times.end());
  state.counters["median_ms"] = times[times.size() / 2];
  state.counters["calls"] = double(Graphics::Get().calls) / double(state.iterations());
  state.counters["triangles"] = double(Graphics::Get().triangles) / double(state.iterations());
}
BENCHMARK(OwnWork)->Iterations(3600)->Unit(benchmark::kMillisecond);
// Processor time is that of all threads: the one to compare while others use the machine.
BENCHMARK(Drawn)->Iterations(300)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}  // namespace
