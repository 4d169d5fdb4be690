// The player's own body, walked through solids built high above a real map.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/app/app.h"
#include "engine/app/clock.h"
#include "engine/app/console.h"
#include "engine/app/options.h"
#include "engine/app/showroom.h"
#include "engine/core/faults.h"
#include "engine/input/devices.h"
#include "game/match/in_game_receive.h"
#include "game/world/player_camera.h"
#include "game/world/player_move.h"
#include "game/world/player_sit.h"

namespace {
constexpr float floorAt = 100;

struct Bodies : testing::Test {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("bodies-" + std::to_string(getpid()));
  float rate = 60;

  void Begin(DeviceKind device, const char* scene = "ffa_RepairCenter") {
    Log::Quiet(true);
    Options options;
    options.device = device;
    options.content = std::getenv("CC") ? std::getenv("CC") : CONTENT_FOLDER;
    options.data = folder;
    options.headless = true;
    Clock::UseSteps();
    App::Begin({"Test", scene}, options);
    Showroom::Open(scene);
    Pass(.2f);
    Box({0, -.5f, 0}, {60, 1, 60});
  }
  void SetUp() override { Begin(DeviceKind::Desktop); }
  void TearDown() override {
    EXPECT_EQ(Faults::All(), std::vector<std::string>());
    App::End();
    std::filesystem::remove_all(folder);
  }

  void Pass(float seconds) const {
    for (int i = 0; i < int(seconds * rate + .5f); ++i) {
      Devices::Frame();
      World::Frame(1 / rate);
    }
  }
  static void Box(glm::vec3 at, glm::vec3 size, Layer layer = Layer::Ground, glm::vec3 turn = {}) {
    Object* o = World::Make("box");
    o->SetActive(false);
    o->SetPosition(at + glm::vec3(0, floorAt, 0));
    o->SetAngles(turn);
    o->SetLayer(int(layer));
    auto* box = o->Add<BoxCollider>();
    box->size = size;
    box->trigger = layer == Layer::Ladder;
    o->SetActive(true);
  }
  static Character& Me() { return *Character::MyPlayer; }
  static glm::vec3 At() { return Me().object().Position() - glm::vec3(0, floorAt, 0); }
  void Put(glm::vec3 at, float yaw = 0) const {
    Me().SetPosition(at + glm::vec3(0, floorAt, 0), {0, yaw, 0});
    Pass(.3f);
  }
  void Hold(Key key, float seconds) const {
    Devices::Press(key, true);
    Pass(seconds);
    Devices::Press(key, false);
  }
};
}  // namespace

TEST_F(Bodies, TakeWhatLiesInTheirWayAtAnyRate) {
  for (int i = 0; i < 8; ++i) Box({-20, .15f * float(i + 1), 4 + .35f * float(i)}, {3, .3f * float(i + 1), .35f});
  Box({-20, 1.2f, 8.8f}, {3, 2.4f, 4});
  Box({-12, .5f, 6}, {3, .2f, 8}, Layer::Ground, {-35, 0, 0});
  Box({-4, .5f, 6}, {3, .2f, 8}, Layer::Ground, {-55, 0, 0});
  Box({4, .4f, 5}, {3, .8f, 3});
  for (float side : {-1.f, 1.f}) Box({12 + side, 1, 5}, {1.2f, 2, .3f});  // a door 0.8 wide
  Box({20, 1.5f, 5.5f}, {3, 3, 2});
  Box({20, 1.5f, 4.4f}, {1, 3, .8f}, Layer::Ladder);
  struct Way {
    const char* what;
    float x, height, farthest;
  };
  constexpr Way ways[] = {{"steps", -20, 2.4f, 7.58f}, {"a slope", -12, 1.83f, 7.58f}, {"a steep slope", -4, 0, 5.34f},
                          {"a crate", 4, 0, 3.14f},    {"a door", 12, 0, 7.58f},       {"a ladder", 20, 3, 5.25f}};
  for (float each : {20.f, 60.f, 144.f})
    for (const Way& way : ways) {
      rate = each;
      Put({way.x, .1f, 0});
      Devices::Press(Key::W, true);
      float slowest = 9, before = At().z;
      for (int i = 0; i < int(each * 1.5f); ++i) {
        Pass(1 / each);
        if (i > each / 4) slowest = std::min(slowest, (At().z - before) * each);
        before = At().z;
      }
      Devices::Press(Key::W, false);
      EXPECT_NEAR(At().y, way.height, .1f) << way.what << " at " << each;
      EXPECT_NEAR(At().z, way.farthest, .1f) << way.what << " at " << each;
      if (way.farthest > 7) EXPECT_GT(slowest, 4.5f) << "sticks at " << way.what << " at " << each;
    }
}

TEST_F(Bodies, JumpAndFallAtAnyRate) {
  for (float each : {20.f, 60.f, 144.f}) {
    rate = each;
    Put({0, .1f, 0});
    Devices::Press(Key::Space, true);
    float highest = 0;
    for (int i = 0; i < int(each); ++i) {
      Pass(1 / each);
      highest = std::max(highest, At().y);
    }
    Devices::Press(Key::Space, false);
    EXPECT_NEAR(highest, 1.09f, .06f) << each;
    for (float height : {2.f, 20.f}) {
      Put({0, .1f, 0});
      Me().SetPosition({0, floorAt + height, 0});
      float seconds = 0;
      for (; !Me().Move->IsGround() && seconds < 5; seconds += 1 / each) Pass(1 / each);
      EXPECT_NEAR(seconds, std::sqrt(2 * height / (9.81f * 1.8f)), .06f) << height << " at " << each;
      EXPECT_NEAR(At().y, 0, .05f) << height << " at " << each;
    }
  }
}

TEST_F(Bodies, OneScriptEndsInOnePlaceAtAnyRate) {
  Box({0, .2f, 12}, {8, .4f, 8});
  glm::vec3 first{0};
  for (float each : {20.f, 60.f, 144.f}) {
    rate = each;
    Put({0, .1f, 0}, 10);
    Hold(Key::W, .6f);
    Pass(.2f);
    Devices::MouseBy({100, 0});
    Devices::Press(Key::D, true);
    Hold(Key::W, .4f);
    Devices::Press(Key::Space, true);
    Pass(.4f);
    Devices::Press(Key::Space, false);
    Devices::Press(Key::D, false);
    Me().ReceiveSetSitWalk(true, false);
    Hold(Key::A, .4f);
    Me().ReceiveSetSitWalk(false, false);
    Hold(Key::S, .3f);
    Pass(.5f);
    if (first == glm::vec3(0)) first = At();
    EXPECT_LT(glm::distance(At(), first), .1f) << "at " << each;
  }
  EXPECT_GT(glm::length(first), 3);
}
