#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <new>

#include "engine/app/app.h"
#include "engine/app/clock.h"
#include "engine/app/console.h"
#include "engine/app/options.h"
#include "engine/app/scenes.h"
#include "engine/render/drawing.h"
#include "engine/ui/ui.h"
#include "game/dev/ground_fighter.h"
#include "game/dev/proving_ground.h"

static std::atomic<size_t> allocations{0};

void* operator new(size_t size) {
  ++allocations;
  if (void* p = std::malloc(size)) return p;
  throw std::bad_alloc();
}
void operator delete(void* p) noexcept { std::free(p); }
void operator delete(void* p, size_t) noexcept { std::free(p); }

struct OnProvingGround : testing::Test {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("ground-" + std::to_string(getpid()));
  void SetUp() override {
    Log::Quiet(true);
    Options options;
    options.content = CONTENT_FOLDER;
    options.data = folder;
    options.headless = true;
    Clock::UseSteps();
    Random::Seed(5);
    App::Begin({"Test", "proving_ground"}, options);
    Scenes::Show("proving_ground");
    Frames(2);
  }
  void TearDown() override {
    EXPECT_EQ(World::Faults(), std::vector<std::string>());
    App::End();
    std::filesystem::remove_all(folder);
  }
  static void Frames(int count) {
    while (count--) {
      App::Frame();
      Ui::Draw();
      Drawing::Frame();
    }
  }
  static GroundFighter& Player() { return *ProvingGround::It().fighters.back(); }
};

TEST_F(OnProvingGround, SteadyFramesAllocateNothing) {
  Frames(1200);  // each effect was seen once, each buffer has grown
  int costly = 0;
  for (int i = 0; i < 600; ++i) {
    const size_t before = allocations;
    Frames(1);
    costly += allocations != before;
  }
  EXPECT_LE(costly, 30) << "only when somebody falls, or something is seen for the first time";
}
