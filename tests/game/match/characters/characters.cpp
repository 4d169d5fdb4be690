// Characters move through solids that are built high above a real map.
#include <gtest/gtest.h>

#include <map>
#include <random>

#include "allocations.h"
#include "engine/app/showroom.h"
#include "engine/input/devices.h"
#include "game/common/data/game_optione.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_camera.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"
#include "game/match/controls/input_manager.h"
#include "game/match/weapons/auto_fire.h"
#include "offline_game.h"

namespace {
constexpr float floorAt = 100;

struct Characters : testing::Test {
  OfflineGame game{"ffa_RepairCenter"};
  float rate = 60;

  void SetUp() override {
    Showroom::Open("ffa_RepairCenter");
    Pass(.2f);
    Box({0, -.5f, 0}, {60, 1, 60});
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
  static float Eyes() { return Me()._PlayerCamera->object().Position().y; }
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

TEST_F(Characters, HandleObstaclesAtAnyFrameRate) {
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
      float slowest = 9, before = At().z, eyes = Eyes(), rises = 0, jolt = 0;
      for (int i = 0; i < int(each * 1.5f); ++i) {
        Pass(1 / each);
        const float rose = (Eyes() - std::exchange(eyes, Eyes())) * each;
        jolt = std::max(jolt, std::abs(rose - std::exchange(rises, rose)));
        if (i > each / 4) slowest = std::min(slowest, (At().z - before) * each);
        before = At().z;
      }
      Devices::Press(Key::W, false);
      EXPECT_NEAR(At().y, way.height, .1f) << way.what << " at " << each;
      EXPECT_NEAR(At().z, way.farthest, .1f) << way.what << " at " << each;
      EXPECT_LT(jolt, 3) << "the camera shakes on " << way.what << " at " << each;
      if (way.farthest > 7) EXPECT_GT(slowest, 4.5f) << "gets stuck at " << way.what << " at " << each;
    }
}

TEST_F(Characters, JumpAndFallAtAnyFrameRate) {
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

TEST_F(Characters, DoNotJumpAheadAfterALongFrame) {
  Put({0, .1f, -20});
  Devices::Press(Key::W, true);
  Pass(1);
  const float before = At().z;
  World::Frame(3);
  Devices::Press(Key::W, false);
  EXPECT_LT(At().z, before + 2);
}

TEST_F(Characters, ReachTheSamePlaceAtAnyFrameRate) {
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

TEST_F(Characters, CrouchAndStandUpWhereThereIsRoom) {
  Box({0, 1.6f, 4}, {6, .2f, 3});
  const auto eye = [] { return Me()._PlayerCamera->object().Position().y - Me().object().Position().y; };
  for (int mode : {0, 1}) {  // hold, toggle
    Game_Optione::SittingValue = mode;
    const auto change = [&](bool on) {
      Devices::Press(Key::Control, on || mode);
      Pass(.1f);
      if (mode) Devices::Press(Key::Control, false);
      Pass(.5f);
    };
    Put({0, .1f, 0});
    EXPECT_NEAR(eye(), 1.64f, .01f) << mode;
    Hold(Key::W, 1);
    EXPECT_LT(At().z, 2.5f) << "too low to walk under; " << mode;
    change(true);
    EXPECT_NEAR(eye(), 1.17f, .01f) << mode;
    Hold(Key::W, .8f);
    EXPECT_NEAR(At().z, 4, 1) << mode;
    change(false);
    EXPECT_NEAR(eye(), 1.17f, .01f) << "no room; " << mode;
    Hold(Key::W, 1.2f);
    Pass(.6f);
    EXPECT_GT(At().z, 5.7f) << mode;
    EXPECT_NEAR(eye(), 1.64f, .01f) << "stands up as soon as there is room; " << mode;
  }
}

TEST_F(Characters, CrouchAndStandUpNextToALowRoof) {
  Game_Optione::SittingValue = 0;  // hold
  Box({0, 1.8f, 4}, {6, .2f, 3});
  Put({0, .1f, 0});
  Hold(Key::W, 1);  // until the head touches the roof
  Pass(.3f);
  for (const bool crouches : {true, false}) {
    Devices::Press(Key::Control, crouches);
    Pass(.7f);
    EXPECT_EQ(Me()._PlayerSit->StandingShare() < .5f, crouches);
  }
}

// Where rounding errors decide whether there is room.
TEST_F(Characters, DoNotBobBelowTheEdgeOfARoofThatBarelyFits) {
  Game_Optione::SittingValue = 0;  // hold
  Box({0, 1.915f, -2}, {8, .2f, 4});
  for (float distance = .04f; distance < .07f; distance += .002f) {
    Devices::Press(Key::Control, true);
    Pass(.5f);
    Put({0, .1f, distance});
    Devices::Press(Key::Control, false);
    Pass(.7f);
    const float share = Me()._PlayerSit->StandingShare();
    EXPECT_EQ(share, std::round(share)) << distance;
  }
}

// The edge passes between the four rays that look for a ceiling. Players lean against the rims of their cover, and have
// to be able to stand up there.
TEST_F(Characters, StandUpNextToAnEdgeOnlyIfItIsFarEnough) {
  Game_Optione::SittingValue = 0;  // hold
  Box({0, 1.6f, 0}, {4, .2f, 4}, Layer::Ground, {0, 45, 0});
  for (const bool hasRimBelow : {false, true}) {
    if (hasRimBelow) Box({0, 1.3f, 0}, {3.92f, .1f, 3.92f}, Layer::Ground, {0, 45, 0});
    for (auto [distance, stands] : {std::pair(.15f, false), {.27f, false}, {.3f, true}, {.4f, true}}) {
      SCOPED_TRACE(distance);
      Devices::Press(Key::Control, true);
      Pass(.5f);
      const float diagonal = (2 + distance) * std::sqrt(.5f);
      Put({diagonal, .1f, diagonal});
      Devices::Press(Key::Control, false);
      Pass(.7f);
      EXPECT_NEAR(Me()._PlayerSit->StandingShare(), stands, .01f) << hasRimBelow;
    }
  }
}

TEST_F(Characters, StandUpBelowAnotherPlayer) {
  Game_Optione::SittingValue = 0;  // hold
  Devices::Press(Key::Control, true);
  Put({0, .1f, 0});
  Pass(.3f);
  Character::Find(65000)->SetPosition(Me().object().Position() + glm::vec3(0, 1.36f, 0), {});
  Devices::Press(Key::Control, false);
  Pass(.7f);
  EXPECT_GT(Me()._PlayerSit->StandingShare(), .99f);
}

// Another player runs and then stops. Ten messages a second report the position; some arrive late, out of order, or
// never.
TEST_F(Characters, OfOthersMoveSmoothlyOnABadConnection) {
  constexpr float speed = 5, runs = 8, delay = .05f;
  const Ref<Character> other = Character::Find(65000);
  for (auto [jitter, lost] : {std::pair(0.f, 0u), {.13f, 5u}}) {  // seconds, percent
    SCOPED_TRACE(jitter);
    std::minstd_rand random(7);
    std::multimap<float, float> underWay;  // position by time of arrival
    std::vector<float> steps;
    float next = 0, before = -20;
    other->SetPosition({before, floorAt, 5}, {0, 90, 0});
    for (float now = 0; now < runs + 1; now += 1 / rate) {
      const float truth = std::min(now, runs) * speed - 20;
      if (now >= next && now < runs + .2f) {  // afterwards there is nothing to report
        next += .1f;
        const float late = jitter * float(random() % 100) / 100;
        if (random() % 100 >= lost || now > runs) underWay.emplace(now + delay + late, truth);
      }
      for (; !underWay.empty() && underWay.begin()->first <= now; underWay.erase(underWay.begin())) {
        const float x = underWay.begin()->second;
        other->Move->OtherTick({x, floorAt, 5}, {0, 90, 0}, {0, 0, x < runs * speed - 20 ? 1 : 0});
      }
      Pass(1 / rate);
      const float x = other->object().Position().x;
      if (now > 1 && now < runs) steps.push_back((x - before) * rate);
      EXPECT_LT(truth - x, speed * .4f);
      before = x;
    }
    std::sort(steps.begin(), steps.end());
    EXPECT_GT(steps.front(), 0) << "never backwards";
    EXPECT_GT(steps[steps.size() / 20], speed * .8f);
    EXPECT_LT(steps.back(), speed * 1.4f);
    EXPECT_NEAR(before, runs * speed - 20, .01f) << "ends where the player stopped";
  }
}

// The connection pauses for two seconds, and then all messages arrive at once.
TEST_F(Characters, OfOthersCatchUpSoonAfterAPause) {
  constexpr float speed = 3;
  const Ref<Character> other = Character::Find(65000);
  other->SetPosition({0, floorAt, 5}, {0, 90, 0});
  for (int i = 0; i <= 35; ++i) {  // ten messages a second
    const float side = std::remainder(float(i) / 10, 4.f);
    other->Move->OtherTick({std::abs(side) * speed, floorAt, 5}, {0, 90, 0}, {0, 0, side > 0 ? 1 : -1});
    if (i <= 10 || i >= 30) Pass(i == 10 ? 2 : .1f);
  }
  EXPECT_NEAR(other->object().Position().x, .5f * speed, 1.3f);
}

// After half a second without messages, they run a little faster until they have caught up.
TEST_F(Characters, OfOthersDoNotDashAfterAShortPause) {
  constexpr float speed = 5;
  const Ref<Character> other = Character::Find(65000);
  other->SetPosition({0, floorAt, 5}, {0, 90, 0});
  float fastest = 0;
  for (int i = 0; i <= 30; ++i) {  // ten messages a second
    other->Move->OtherTick({float(i) * speed / 10, floorAt, 5}, {0, 90, 0}, {0, 0, 1});
    if (i > 10 && i < 16) continue;  // arrive all at once
    for (int frame = 0; frame < (i == 10 ? 36 : 6); ++frame) {
      const float before = other->object().Position().x;
      Pass(1 / rate);
      fastest = std::max(fastest, (other->object().Position().x - before) * rate);
    }
  }
  EXPECT_LT(fastest, speed * 1.5f);
}

// The servers repeat the position of a player who stands still. That must not look like a slow connection.
TEST_F(Characters, OfOthersStartRunningWithoutDelay) {
  constexpr float speed = 5;
  const Ref<Character> other = Character::Find(65000);
  other->SetPosition({0, floorAt, 5}, {0, 90, 0});
  other->Move->OtherTick({0, floorAt, 5}, {0, 90, 0}, {0, 0, 1});
  Pass(.45f);                     // a real gap, which is soon forgotten
  for (int i = 0; i < 60; ++i) {  // looks around
    other->Move->OtherTick({0, floorAt, 5}, {0, 90 + float(i % 9), 0}, {});
    Pass(.1f);
  }
  for (const float pause : {.1f, .45f, .3f}) {
    other->Move->OtherTick({0, floorAt, 5}, {0, 90, 0}, {});
    Pass(pause);
  }
  for (int i = 1; i <= 8; ++i) {
    other->Move->OtherTick({float(i) * speed / 10, floorAt, 5}, {0, 90, 0}, {0, 0, 1});
    Pass(.1f);
  }
  EXPECT_GT(other->object().Position().x, speed * .65f);
}

// In all directions and at all speeds.
TEST_F(Characters, DoNotSlideOnTheirFeet) {
  const Ref<Character> other = Character::Find(65000);
  const std::array feet = {other->object().Find("Bip01 R Foot"), other->object().Find("Bip01 L Foot")};
  const auto slides =
      [&](glm::vec3 way) {  // metres per second; when running, a foot is on the ground a quarter of the time
        std::vector<float> speeds;
        std::array<glm::vec3, 2> stood{};
        glm::vec3 at(0, floorAt, 0);
        other->SetPosition(at, {0, 0, 0});
        for (int frame = 0; frame < 90; ++frame) {
          if (frame % 6 == 0) other->Move->OtherTick(at, {0, 0, 0}, way);
          Pass(1 / rate);
          at += other->Move->Velocity() / rate;
          const size_t lower = feet[0]->Position().y < feet[1]->Position().y ? 0 : 1;
          if (frame > 30) speeds.push_back(glm::distance(feet[lower]->Position(), stood[lower]) * rate);
          stood = {feet[0]->Position(), feet[1]->Position()};
        }
        std::sort(speeds.begin(), speeds.end());
        return speeds[speeds.size() / 4];
      };
  for (const auto& [sits, walks] : {std::pair(false, false), {false, true}, {true, false}})
    for (const float angle : {0.f, 45.f, 90.f, 180.f}) {
      other->ReceiveSetSitWalk(sits, walks);
      Pass(.5f);
      EXPECT_LT(slides(RotationFromAngles({0, angle, 0}) * glm::vec3(0, 0, 1)), .8f)
          << angle << (sits ? " crouched" : "") << walks;
    }
}

TEST_F(Characters, AimWhereTheyLook) {
  const Ref<Character> other = Character::Find(65000);
  for (const float pitch : {-50.f, 0.f, 50.f})
    for (const glm::vec3 way : {glm::vec3(0), {0, 0, 1}, {1, 0, 0}, {-1, 0, -1}}) {
      glm::vec3 at(0, floorAt, 0);
      other->SetPosition(at, {0, 0, 0});
      other->Move->AimAngle = pitch;
      for (int frame = 0; frame < 60; ++frame) {
        if (frame % 6 == 0) other->Move->OtherTick(at, {0, 0, 0}, way);
        Pass(1 / rate);
        at += other->Move->Velocity() / rate;
      }
      const glm::vec3 barrel = other->RightHand->Forward(),
                      look = RotationFromAngles({pitch, 0, 0}) * glm::vec3(0, 0, 1);
      EXPECT_GT(glm::dot(barrel, look), .998f) << pitch << " going " << way.x << " " << way.z;
    }
}

TEST_F(Characters, TakeDamageByHitboxAndArmour) {
  using Part = HitBox::Part;
  const Ref<Character> dummy = Character::Find(65000);
  std::map<Part, HitBox*> boxes;
  dummy->object().Each<HitBox>([&](HitBox& box) { boxes[box.Part_] = &box; });
  StatusCharacter& wears = dummy->Status.Current;
  wears.ProtectHead = 20;
  wears.ProtectUpper = 10;
  wears.ProtectLeg = 40;
  constexpr std::tuple<Part, int, int> cases[] = {
      {Part::Head, 64, 38}, {Part::Arm, 27, 16}, {Part::Body, 49, 29}, {Part::Leg, 15, 9}};
  Me()._AutoFire->isAllowed = true;
  for (auto [part, aimed, byItself] : cases) {
    Game_Optione::AutoFireValue = 1;
    EXPECT_EQ(boxes.at(part)->CalculateDamage(100), byItself) << NameOf(part);
    Game_Optione::AutoFireValue = 0;
    EXPECT_EQ(boxes.at(part)->CalculateDamage(100), aimed) << NameOf(part);
  }
}

TEST_F(Characters, OfDummiesFallAndStandUpAgain) {
  const Ref<Character> dummy = Character::Find(65001);
  const glm::vec3 place = dummy->object().Position();
  InGameObject::DeathBlock = true;
  dummy->Damage({.hp = 60, .shooter = &Me()});
  EXPECT_EQ(dummy->Status.Current.HP, 100) << "between rounds";
  InGameObject::DeathBlock = false;
  for (int shots = 0; shots < 3; ++shots)
    dummy->Damage({.hp = 60, .shooter = &Me(), .part = HitBox::Part::Head, .weapon = "Breaker"});
  EXPECT_EQ(Me().PlayData.HeadShotKill, 1) << "dead characters can't die again";
  Pass(2);
  EXPECT_LT(dummy->Hips->Position().y - place.y, .4f) << "lies on the ground";
  Pass(3.2f);
  EXPECT_GT(dummy->Hips->Position().y - place.y, .7f);
  EXPECT_LT(glm::distance(dummy->object().Position(), place), .1f);
  EXPECT_EQ(dummy->Status.Current.HP, 100);
}

// The direction depends on the explosion, not on who threw the grenade.
TEST_F(Characters, FallAwayFromAnExplosion) {
  const Ref<Character> dummy = Character::Find(65001);
  for (const float way : {-1.f, 1.f}) {
    Put({0, .1f, 0});
    dummy->SetPosition({0, floorAt, 5}, {0, 0, 0});
    Pass(.5f);
    dummy->Damage({.hp = 200, .force = {0, 3, 4 * way}, .shooter = &Me()});
    Pass(1.5f);
    EXPECT_GT((dummy->Head->Position().z - 5) * way, .5f) << way;
    Pass(5);  // until it has stood up
  }
}

// Shot from behind while running at full speed.
TEST_F(Characters, DoNotSlideOnWhenShotWhileRunning) {
  const Ref<Character> dummy = Character::Find(65001);
  glm::vec3 at(0, floorAt, 0);
  dummy->SetPosition(at, {0, 0, 0});
  for (int frame = 0; frame < 60; ++frame) {
    if (frame % 6 == 0) dummy->Move->OtherTick(at, {0, 0, 0}, {0, 0, 1});
    Pass(1 / rate);
    at += dummy->Move->Velocity() / rate;
  }
  at = dummy->Hips->Position();
  dummy->Damage({.hp = 200, .force = {0, 0, 1}, .shooter = &Me()});
  Pass(4);
  EXPECT_LT(glm::distance(dummy->Hips->Position(), at), 5);
}

// Even if their hands reach through a wall.
TEST_F(Characters, FallToTheGroundWhenTheyDie) {
  Box({0, 1.5f, 10}, {8, 3, .1f});
  const Ref<Character> dummy = Character::Find(65001);
  for (const float yaw : {0.f, 70.f, 140.f}) {
    dummy->SetPosition({0, floorAt, 9.8f}, {0, yaw, 0});
    Pass(.3f);
    dummy->ReceiveOtherDeath(false, 0);
    Pass(3);
    EXPECT_LT(dummy->Hips->Position().y, floorAt + .45f) << yaw;
    Pass(3);  // until it has stood up
  }
}

TEST_F(Characters, DoNotBlockOthersWhenDead) {
  const Ref<Character> dummy = Character::Find(65001);
  for (const float lies : {.5f, 3.f}) {
    dummy->SetPosition({0, floorAt, 2});
    dummy->Damage({.hp = 100, .shooter = &Me()});
    Put({0, .1f, 0});
    Pass(lies);
    Hold(Key::W, 1);
    EXPECT_GT(At().z, 4) << lies;
    Pass(5);  // until it has stood up
  }
}

TEST_F(Characters, OfThePlayerAreSeenFromOutsideWhenDead) {
  Put({0, .1f, 0});
  const Object& eye = Me()._PlayerCamera->object();
  Devices::MouseBy({40, 0});
  const float yaw = eye.Angles().y;
  Pass(1 / rate);
  EXPECT_GT(eye.Angles().y, yaw + 1) << "a turn is visible in the next frame";
  Me().ReceiveOtherDeath(false, 65000);
  Hold(Key::W, 1);
  EXPECT_GT(glm::distance(eye.Position(), Me().Hips->Position()), 1.5f);
  Pass(4.3f);
  EXPECT_LT(glm::distance(eye.Position(), Me().Head->Position()), .3f) << "respawned in practice";
}

TEST_F(Characters, OfThePlayerAreVisibleToTheDeathCameraOverALowWall) {
  Box({0, .45f, 10}, {12, .9f, .3f});
  Put({0, .1f, 10.55f});
  Me().ReceiveOtherDeath(false, 65000);
  Pass(1.5f);
  const glm::vec3 eye = Me()._PlayerCamera->object().Position(), way = Me().Hips->Position() - eye;
  EXPECT_FALSE(Physics::Raycast(eye, glm::normalize(way), glm::length(way) - .15f, PersonModel::ObjectLayer));
}

TEST_F(Characters, OfThePlayerAreNotFollowedOffTheMap) {
  Put({29.7f, .1f, 0});
  Me().Damage({.hp = 300, .force = {5, 0, 0}, .shooter = &Me()});
  Pass(1.8f);
  EXPECT_LT(Me().Hips->Position().y, floorAt - 3);
  EXPECT_GT(Eyes(), floorAt);
}

TEST_F(Characters, WalkWithoutAllocations) {
  const Ref<Character> other = Character::Find(65000);
  const auto walk = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      if (i % 6 == 0) other->Move->OtherTick({.08f * float(i), floorAt, 5}, {0, 90, 0}, {0, 0, 1});
      Pass(1 / rate);
    }
  };
  Put({0, .1f, 0});
  walk(300);
  const size_t before = Allocations();
  walk(120);
  EXPECT_EQ(Allocations(), before);
}

struct FastCharacters : Characters {
  void SetUp() override {
    Game_Optione::OptimizationValue = 1;
    Characters::SetUp();
    Game_Optione::OptimizationValue = 0;
  }
};
TEST_F(FastCharacters, AreDrawnPlainWithTheirWeapons) {
  int people = 0, weapons = 0;
  for (const ModelRenderer* r : ModelRenderer::All()) {
    if (!r->object().GetInAncestors<PersonModel>()) continue;
    EXPECT_TRUE(r->plain) << r->object().name;
    ++(r->object().GetInAncestors<Weapon>() ? weapons : people);
  }
  EXPECT_GT(people, 0);
  EXPECT_GT(weapons, 0);
}
