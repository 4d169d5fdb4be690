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
#include "engine/input/devices.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/find.h"
#include "engine/ui/ui.h"
#include "game/dev/ground_fighter.h"
#include "game/dev/ground_grenade.h"
#include "game/dev/proving_ground.h"

static std::atomic<size_t> allocations{0};

void* operator new(size_t size, const std::nothrow_t&) noexcept {
  ++allocations;
  return std::malloc(size);
}
void* operator new(size_t size) {
  if (void* p = operator new(size, std::nothrow)) return p;
  throw std::bad_alloc();
}
void operator delete(void* p) noexcept { std::free(p); }
void operator delete(void* p, size_t) noexcept { std::free(p); }

struct OnProvingGround : testing::Test {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("ground-" + std::to_string(getpid()));
  void SetUp() override { Begin(DeviceKind::Desktop); }
  void Begin(DeviceKind device) {
    Log::Quiet(true);
    Options options;
    options.device = device;
    options.content = CONTENT_FOLDER;
    options.data = folder;
    options.headless = true;
    options.size = {960, 540};
    Clock::UseSteps();
    Random::Seed(5);
    App::Begin({"Test", "proving_ground"}, options);
    Scenes::Show("proving_ground");
    Frames(2);
  }
  void TearDown() override {
    EXPECT_EQ(Faults::All(), std::vector<std::string>());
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
  static void SendAway(size_t first) {  // and all after that one, but not the player
    for (size_t i = first; i + 1 < ProvingGround::It().fighters.size(); ++i)
      ProvingGround::It().fighters[i]->object().Parent()->SetActive(false);
  }
};

TEST_F(OnProvingGround, WhoIsHitFallsAndStandsUpAgain) {
  GroundFighter& player = Player();
  Frames(30);
  EXPECT_GT(player.hips->Position().y, .8f);
  player.Hurt(200, {0, 0, 4}, *player.hips);
  EXPECT_TRUE(player.IsDown());
  Frames(150);
  EXPECT_LT(player.hips->Position().y, .5f) << "it lies";
  const float weapon = player.gun->object().Position().y;
  EXPECT_TRUE(weapon > 0 && weapon < .2f) << "on the ground, not in it: " << weapon;
  Frames(150);
  EXPECT_FALSE(player.IsDown());
  EXPECT_TRUE(player.OnGround());
  EXPECT_GT(player.hips->Position().y, .8f);
}

TEST_F(OnProvingGround, StepsRampAndLadderLeadUp) {
  SendAway(0);
  struct Way {
    const char* up;
    glm::vec3 from;
    float yaw, height;
  };
  for (const Way& way :
       {Way{"steps", {6.2f, 0, 0}, 0, 1.6f}, {"ramp", {17, 0, 8.5f}, -90, 1.6f}, {"ladder", {9.2f, 1.6f, 6.6f}, 0, 4.6f}}) {
    GroundFighter& player = Player();
    player.object().SetPosition(way.from);
    player.yaw = way.yaw;
    player.velocity = {};
    Devices::Press(Key::W, true);
    float highest = 0;
    for (int i = 0; i < 150; ++i) {
      Frames(1);
      if (player.OnGround()) highest = std::max(highest, player.object().Position().y);
    }
    Devices::Press(Key::W, false);
    EXPECT_NEAR(highest, way.height, .1f) << way.up;
    Frames(2);
  }
}

TEST_F(OnProvingGround, AGrenadeHurtsWhoIsNearAndSeesIt) {
  GroundFighter &near = Player(), &hidden = *ProvingGround::It().fighters[0];
  SendAway(1);
  near.object().SetPosition({-13.5f, 0, 7.5f});
  hidden.object().SetPosition({-13.5f, 0, 13.5f});  // a container between them
  Object& grenade = ProvingGround::It().effects->grenade->Show({-13.5f, .5f, 6}, {0, 0, 1});
  grenade.Get<GroundGrenade>()->Throw({});
  Frames(140);
  EXPECT_LT(near.health, 60);
  EXPECT_EQ(hidden.health, 100);
}

struct OnProvingGroundByPhone : OnProvingGround {
  void SetUp() override { Begin(DeviceKind::Phone); }
};
TEST_F(OnProvingGroundByPhone, FingersWalkAndLookAtTheSameTime) {
  const GroundFighter& player = Player();
  const glm::vec3 before = player.object().Position();
  const float yaw = player.yaw;
  for (const char* line : {"touch 1 down 110 430", "touch 1 move 110 360", "touch 2 down 600 200", "touch 2 move 700 200", "wait 30"})
    EXPECT_EQ(Console::Run(line), "ok") << line;
  EXPECT_GT(player.yaw, yaw + 5);
  EXPECT_GT(glm::distance(player.object().Position(), before), 1);
  EXPECT_EQ(Console::Run("touch 1 up"), "ok");
  Frames(30);
  EXPECT_LT(glm::length(glm::vec2(player.velocity.x, player.velocity.z)), .1f);
}

TEST_F(OnProvingGround, SteadyFramesAllocateNothing) {
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)
  constexpr int most = 60;  // there each routine that begins allocates
#else
  constexpr int most = 30;
#endif
  Frames(600);  // each effect was seen once, each buffer has grown
  int costly = 0;
  for (int i = 0; i < 300; ++i) {
    const size_t before = allocations;
    Frames(1);
    costly += allocations != before;
  }
  EXPECT_LE(costly, most) << "only when somebody falls, or something is seen for the first time";
}

TEST_F(OnProvingGround, EachDevelopmentSceneOpensAndLeadsBack) {
  Scenes::Show("dev");
  Frames(3);
  std::vector<std::string> buttons;
  for (const ShownElement& e : ListShown())
    if (e.type == "Button") buttons.push_back("Button[\"" + e.text + "\"]");
  EXPECT_GE(buttons.size(), 6u);
  for (const std::string& button : buttons) {
    EXPECT_EQ(Console::Run("press " + button), "ok") << button;
    Frames(20);
    EXPECT_NE(World::Scene()->name, "dev") << button;
    EXPECT_EQ(Console::Run("key back"), "ok");
    if (World::Scene()->name == "proving_ground") EXPECT_EQ(Console::Run("press Button[\"ALL SCENES\"]"), "ok");
    Frames(3);
    EXPECT_EQ(World::Scene()->name, "dev") << button;
  }
}
