// The cost of sixteen armed players without rendering: poses, hitboxes, grenades, raycasts, and one walking character.
#include <benchmark/benchmark.h>

#include "engine/animation/animator.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"

using namespace engine;

namespace {
template <class T, class F>
T* Make(glm::vec3 at, F prepare) {
  Object* o = World::Make("solid");
  o->SetActive(false);
  o->SetPosition(at);
  T* t = o->Add<T>();
  prepare(*t);
  o->SetActive(true);
  return t;
}

struct Match {
  std::vector<Object*> bodies;
  CharacterController* walker = nullptr;

  Match() {
    Random::Seed(1);
    Content::Open("content");
    Make<BoxCollider>({0, -.5f, 0}, [](BoxCollider& b) { b.size = {80, 1, 80}; });
    for (int i = 0; i < 400; ++i)
      Make<BoxCollider>({Random::Between(-35, 35), Random::Between(0, 3), Random::Between(-35, 35)},
                        [](BoxCollider& b) {
                          b.size = {Random::Between(.5f, 3), Random::Between(.5f, 3), Random::Between(.5f, 3)};
                        });
    for (int i = 0; i < 16; ++i) {
      Object* o = World::Make("body");
      o->SetPosition({float(i % 4) * 5 - 8, 0, float(i / 4) * 5 - 8});
      Template::Load("parts/skeleton")->Make(o);
      auto* a = o->Add<Animator>();
      a->machine = AssetCache::Load<StateMachine>("animations/Body");
      a->SetAll("WeaponType=1 MoveSpeed=.9 MultiMove=1.3");
      bodies.push_back(o);
    }
    for (int i = 0; i < 8; ++i)
      Make<SphereCollider>({float(i), 20, 0}, [](SphereCollider& s) {
        s.radius = .1f;
        s.object().Add<RigidBody>()->continuous = true;
      });
    walker = Make<CharacterController>({0, 6, 0}, [](CharacterController& c) { c.centre = {0, 1, 0}; });
  }
  void Move() {
    for (Object* o : bodies) o->SetPosition(o->Position() + glm::vec3(0, 0, .001f));
  }
  static Match& Instance() {
    static Match match;
    return match;
  }
};

void Frame(benchmark::State& state) {
  Match& m = Match::Instance();
  for (auto _ : state) {
    m.Move();
    World::Frame(1. / 60);
  }
}
void FrameWithoutCharacters(benchmark::State& state) {
  Match& m = Match::Instance();
  for (Object* o : m.bodies) o->SetActive(false);
  for (auto _ : state) World::Frame(1. / 60);
  for (Object* o : m.bodies) o->SetActive(true);
}
void RayOf100Metres(benchmark::State& state) {
  Match::Instance();
  int hits = 0;
  for (auto _ : state)
    hits +=
        Physics::Raycast({Random::Between(-30, 30), 1.5f, -40}, {Random::Between(-.3f, .3f), 0, 1}, 100).has_value();
  state.counters["hits"] = hits / double(state.iterations());
}
void RayToTheGround(benchmark::State& state) {
  Match::Instance();
  for (auto _ : state)
    benchmark::DoNotOptimize(Physics::Raycast({Random::Between(-30, 30), 6, Random::Between(-30, 30)}, {0, -1, 0}, 20));
}
void Walk(benchmark::State& state) {
  Match& m = Match::Instance();
  float angle = 0;
  for (auto _ : state) {
    angle += .01f;
    m.walker->Move({std::sin(angle) * .08f, -.02f, std::cos(angle) * .08f});
  }
}
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);
BENCHMARK(FrameWithoutCharacters)->Unit(benchmark::kMicrosecond);
BENCHMARK(RayOf100Metres)->Unit(benchmark::kMicrosecond);
BENCHMARK(RayToTheGround)->Unit(benchmark::kMicrosecond);
BENCHMARK(Walk)->Unit(benchmark::kMicrosecond);
}  // namespace
