/*
 * Tests the Animator, the ClipPlayer and the animations that the game ships with. The fixture
 * writes small clips as XML into a temporary folder and builds a body with a head and an arm. A
 * test then typically loads a state machine with Run, lets time go by in frames of 1/60 second
 * with Pass, and compares states, progress and bone positions with worked-out values. TearDown
 * also fails a test that leaves a fault or content error behind. The last test needs no fixture
 * and opens the real content folder.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/core/world.h"

using namespace engine;
namespace fs = std::filesystem;

struct Animation : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("animation-" + std::to_string(getpid()));
  Object* body = nullptr;

  void SetUp() override {
    Write("swing", R"(<Clip length="1" loops="true"><Bone name="Arm" turn="0= 0 0 0; .5= 90 0 0"/></Clip>)");
    // Key times are shares of the length, so the arm reaches -90 degrees after .5 seconds. The
    // head's .1 is added to its place in the body, 2, and gives 2.1.
    Write("raise",
          R"(<Clip length=".5"><Bone name="Arm" turn="0= 0 0 0; 1: -90 0 0"/><Bone name="Head" at="0 .1 0"/></Clip>)");
    Write("down", R"(<Clip length="2" loops="true"><Bone name="Body" at="0 -1 0"/></Clip>)");
    Write("up", R"(<Clip length="1" loops="true"><Bone name="Body" at="0 1 0"/></Clip>)");
    body = World::Make("Body");
    World::Make("Head", body)->SetLocalPosition({0, 2, 0});
    World::Make("Arm", body);
  }
  void TearDown() override {
    // The message is evaluated only if the check fails, so there is an element 0 to show.
    EXPECT_TRUE(Faults::All().empty()) << Faults::All()[0];
    EXPECT_TRUE(ContentErrors::All().empty()) << ContentErrors::All()[0];
    fs::remove_all(folder);
  }
  void Write(const std::string& name, const std::string& text) {
    fs::create_directories(folder);
    std::ofstream(folder / (name + ".xml")) << text;
    Content::Open(folder);
  }
  Animator* Run(const std::string& machine) {
    static int count = 0;  // assets stay cached, so each machine needs a new name
    const std::string name = "Machine" + std::to_string(++count);
    Write(name, machine);
    auto* a = body->Add<Animator>();
    a->machine = AssetCache::Load<StateMachine>(name);
    return a;
  }
  static void Pass(double seconds) {
    // The small margin absorbs rounding in the sum, so .1 seconds are 6 frames and not 7.
    for (double t = 0; t < seconds - 1e-9; t += 1. / 60) World::Frame(1. / 60);
  }
  // Where the arm points: (0, 0, 1) at rest, (0, -1, 0) at 90 degrees, (0, 1, 0) at -90.
  glm::vec3 Arm() const { return body->Find("Arm")->LocalRotation() * glm::vec3(0, 0, 1); }
};

constexpr const char* weapon = R"xml(<Machine>
  <Number name="AnimationType" is="1"/> <Number name="EquipSpeed" is="1"/> <Trigger name="Trigger"/>
  <Layer>
    <State name="Idle" clip="swing"/>
    <State name="Fire" clip="raise"> <To state="Idle" after="1" blend=".2"/> </State>
    <State name="Equip" length=".6" speedBy="EquipSpeed"> <To state="Idle" after="1"/> </State>
    <Always state="Fire" when="Trigger AnimationType=3" blend=".1"/>
    <Always state="Equip" when="Trigger AnimationType=4"/>
  </Layer>
</Machine>)xml";

TEST_F(Animation, StatesChangeByParametersTriggersAndClipEnd) {
  Animator* a = Run(weapon);
  Pass(.5);
  EXPECT_EQ(a->Current(), "Idle");
  EXPECT_NEAR(a->Progress(), .5f, .02f);
  EXPECT_LT(glm::distance(Arm(), {0, -1, 0}), .05f) << "turned down by 90 degrees";
  Pass(2);
  EXPECT_NEAR(a->Progress(), 2.5f, .02f) << "progress keeps increasing in a loop";

  a->Set("AnimationType", 3);
  // The machine has no such number; setting it mustn't cause a fault, which TearDown would report.
  a->Set("Unknown", 1);
  Pass(.1);
  EXPECT_EQ(a->Current(), "Idle") << "only the trigger starts it";
  a->Fire("Trigger");
  Pass(.3);
  EXPECT_EQ(a->Current(), "Fire");
  EXPECT_GT(Arm().y, .5f);
  a->Fire("Trigger");
  Pass(1. / 60);
  EXPECT_LT(a->Progress(), .1f) << "a state can restart";
  Pass(.6);
  EXPECT_EQ(a->Current(), "Idle");

  a->Set("AnimationType", 4);
  a->Set("EquipSpeed", 2);
  a->Fire("Trigger");
  // At speed 2 the .6 seconds of Equip last .3, so it still runs after .25 and is over after .35.
  Pass(.25);
  EXPECT_EQ(a->Current(), "Equip");
  Pass(.1);
  EXPECT_EQ(a->Current(), "Idle") << "twice as fast";
}

TEST_F(Animation, LoopsGoOnForDays) {
  Animator* a = Run(weapon);
  // One frame at this speed covers a million seconds, over 11 days. Floats that large are .0625
  // apart, so a plain float sum would lose steps of 1/60.
  a->speed = 60e6;
  Pass(1. / 60);
  a->speed = 1;
  const float before = a->Progress();
  Pass(.5);
  EXPECT_NEAR(a->Progress() - before, .5f, .01f);
}

TEST_F(Animation, BlendsClipsByNumberAndOverlaysLayers) {
  Animator* a = Run(R"xml(<Machine>
    <Number name="Speed"/> <Number name="Type"/>
    <Layer><State name="Move"><Mix by="Speed"><Part at="-1" clip="down"/><Part at="1" clip="up"/></Mix></State></Layer>
    <Layer>
      <State name="None"><To state="Hold" when="Type>0" blend=".2"/></State>
      <State name="Hold"><Pick by="Type"><Part at="1" clip="raise"/><Part at="2" clip="swing"/></Pick></State>
    </Layer></Machine>)xml");
  // Halfway between the parts at -1 and 1 the two clips cancel out; beyond them, at -3 and 9, the
  // nearest part counts alone.
  const std::pair<float, float> cases[] = {{-3, -1}, {-1, -1}, {0, 0}, {.5f, .5f}, {9, 1}};
  for (auto [speed, height] : cases) {
    a->Set("Speed", speed);
    Pass(1. / 60);
    EXPECT_NEAR(body->LocalPosition().y, height, 1e-4f) << speed;
  }
  const float before = a->Progress();
  a->Set("Speed", 0);
  // At 0 the clip lengths 2 and 1 blend to 1.5, and .6 / 1.5 = .4.
  Pass(.6);
  EXPECT_NEAR(a->Progress() - before, .4f, .02f) << "the lengths are blended as well";
  EXPECT_EQ(body->Find("Head")->LocalPosition().y, 2);
  a->Set("Type", 1);
  Pass(.1);
  EXPECT_NEAR(body->Find("Head")->LocalPosition().y, 2.04f, .015f) << "half blended in";
  Pass(.2);
  EXPECT_NEAR(body->Find("Head")->LocalPosition().y, 2.1f, 1e-4f);
  EXPECT_EQ(a->Current(1), "Hold");
}

TEST_F(Animation, SwappingTheMachineKeepsParametersAndResetsBones) {
  Animator* a = Run(weapon);
  a->Set("AnimationType", 3);
  a->Fire("Trigger");
  Pass(.4);
  Write("Other",
        R"(<Machine><Number name="AnimationType"/><Layer><State name="Lobby" clip="down"/></Layer></Machine>)");
  // No frame passes after this, so the new state and the reset bones must show at once.
  a->machine = AssetCache::Load<StateMachine>("Other");
  EXPECT_EQ(a->machine->name, "Other");
  EXPECT_EQ(a->Current(), "Lobby");
  EXPECT_EQ(a->Get("AnimationType"), 3);
  EXPECT_EQ(Arm(), glm::vec3(0, 0, 1));
  EXPECT_EQ(body->Find("Head")->LocalPosition().y, 2);
}

TEST_F(Animation, HandsStayOnTheirGripUntilAClipMovesThem) {
  Object* chest = World::Make("Chest", body);
  chest->SetLocalPosition({0, 1, 0});
  Object* upper = World::Make("Upper", chest);
  upper->SetLocalPosition({.2f, .2f, 0});
  Object* lower = World::Make("Lower", upper);
  lower->SetLocalPosition({0, -.27f, 0});
  Object* hand = World::Make("Hand", lower);
  hand->SetLocalPosition({0, -.25f, 0});
  Object* palm = World::Make("Palm", hand);
  palm->SetLocalPosition({0, -.08f, 0});
  palm->SetLocalAngles({90, 0, 0});
  Write("lead", R"(<Clip><Bone name="Palm" at=".1 .1 .3" turn="0 0 90"/></Clip>)");
  Animator* a = Run(R"xml(<Machine><Number name="Lead"/><Limb end="Hand" tip="Palm" in="Chest" bend="1 -1 -.5"/>
    <Layer><State name="Free"><To state="Led" when="Lead=1" blend=".1"/></State><State name="Led" clip="lead"/></Layer></Machine>)xml");
  Object* thing = World::Make("Thing");
  Object* grip = World::Make("Place", thing);
  grip->Add<Grip>()->hand = "Palm";
  thing->SetParent(body);
  thing->SetLocalPosition({0, 1.2f, .35f});
  thing->SetActive(false);
  thing->SetActive(true);
  // Turned, so that a hand placed without regard to the chest's rotation would miss the grip.
  chest->SetLocalAngles({10, 30, 0});
  Pass(.1);
  EXPECT_LT(glm::distance(palm->Position(), grip->Position()), 1e-3f);
  EXPECT_LT(glm::distance(palm->Forward(), grip->Forward()), 1e-3f);
  EXPECT_NEAR(glm::distance(upper->Position(), hand->Position()), glm::length(hand->Position() - upper->Position()),
              1e-3f);
  EXPECT_LT(chest->Matrix()[3].y, 5);
  // In the space of the chest the shoulder, Upper, is at y .2, so a lower value puts the elbow
  // below it.
  const glm::vec3 elbow = glm::inverse(chest->Matrix()) * glm::vec4(lower->Position(), 1);
  EXPECT_LT(elbow.y, .2f) << "the elbow hangs down";
  a->Set("Lead", 1);
  Pass(.3);
  // The clip's .1 .1 .3 counts from Chest, as the Limb's `in` says, not from the palm's parent
  // Hand.
  EXPECT_LT(glm::distance(palm->Position(), glm::vec3(chest->Matrix() * glm::vec4(.1f, .1f, .3f, 1))), 1e-3f);
  a->Set("Lead", 0);
  thing->SetActive(false);
  Pass(.3);
  EXPECT_FALSE(a->Held("Palm"));
}

TEST_F(Animation, ClipsPlayForwardsAndBackwards) {
  auto* player = body->Add<ClipPlayer>();
  player->clips = {AssetCache::Load<Clip>("raise")};
  // The clip is called raise; the capital letter checks that case doesn't matter.
  player->Play("Raise");
  Pass(.6);
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_GT(Arm().y, .99f);
  player->Play("raise", -1);
  // Half of the clip backwards leaves 45 degrees, whose sine is about .71.
  Pass(.25);
  EXPECT_NEAR(Arm().y, .7f, .1f);
  Pass(.3);
  EXPECT_LT(Arm().y, .01f);
}

TEST_F(Animation, EnablingResetsBonesMovedByOthers) {
  Animator* a = Run(weapon);
  Pass(.1);
  a->Enable(false);
  body->Find("Head")->SetLocalPosition({5, 5, 5});
  Pass(.1);
  EXPECT_EQ(body->Find("Head")->LocalPosition().x, 5);
  a->Enable(true);
  // Checked without a frame in between: enabling itself has to put the head back.
  EXPECT_EQ(body->Find("Head")->LocalPosition(), glm::vec3(0, 2, 0));
}

TEST_F(Animation, CurvesEaseWithoutOvershooting) {
  // The flat stretch from .5 to .6 is where a smooth curve through the keys could rise above 1.
  // The steepest straight part, from .6 to 1, changes by .025 per step, so .05 leaves room for
  // easing.
  Write("eased", R"(<Clip length="1"><Bone name="Head" at="0: 0 0 0; .5: 0 1 0; .6: 0 1 0; 1: 0 0 0"/></Clip>)");
  auto clip = AssetCache::Load<Clip>("eased");
  float last = 0;
  for (float t = 0; t <= 1; t += .01f) {
    const float y = clip->Sample(0, t).offset.y;
    EXPECT_LE(y, 1.0001f);
    EXPECT_GE(y, -.0001f);
    EXPECT_LT(std::abs(y - last), .05f) << t;
    last = y;
  }
}

TEST_F(Animation, AConditionWithoutANumberIsReportedAndTheRestWorks) {
  Animator* a = Run(
      R"xml(<Machine><Number name="Move"/><Layer><State name="Idle"> <To state="Idle" when="Move="/> </State></Layer></Machine>)xml");
  EXPECT_EQ(a->Current(), "Idle");
  EXPECT_EQ(ContentErrors::All().size(), 1u);
  // Removed because TearDown would fail the test for this expected error.
  ContentErrors::Clear();
}

TEST(AnimationContent, HasNoErrorsAndAllStatesThatTheGameNeeds) {
  Content::Open(CONTENT_FOLDER);
  // Files directly in animations have one slash in their path and are state machines; deeper ones
  // are clips.
  for (const std::string& path : Content::List("animations", {".xml"}))
    if (std::count(path.begin(), path.end(), '/') == 1) {
      EXPECT_TRUE(AssetCache::Load<StateMachine>(path)) << path;
    } else {
      EXPECT_TRUE(AssetCache::Load<Clip>(path)) << path;
    }
  EXPECT_TRUE(ContentErrors::All().empty()) << ContentErrors::All()[0];

  // Machine, layer, and the states it must have there; DualPistol is listed twice because Fire2 is
  // in its second layer.
  const std::tuple<const char*, size_t, std::vector<const char*>> cases[] = {
      {"Body", 1, {"Idle", "Reload", "Fire", "Equip", "Unequip", "Fire2", "Idle2", "Reload2"}},
      {"Rifle", 0, {"Idle", "Reload", "Fire", "Equip", "Unequip", "Idle2", "Move"}},
      {"AWP", 0, {"Idle", "Reload", "Fire", "Equip", "Unequip", "Idle2", "Reload2", "Move"}},
      {"Pistol", 0, {"Idle", "Reload", "Fire", "Equip", "Unequip", "Move"}},
      {"DualPistol", 0, {"Idle", "Reload", "Fire", "Equip", "Unequip", "Move"}},
      {"DualPistol", 1, {"Fire2"}},
      {"Blade", 0, {"Idle", "Fire", "Equip", "Unequip", "Move"}},
      {"Grenade", 0, {"Idle", "Fire", "Fire2", "Equip", "Unequip", "Move"}},
  };
  for (auto& [machine, layer, states] : cases) {
    Animator a;
    a.machine = AssetCache::Load<StateMachine>(std::string("animations/") + machine);
    for (const char* state : states) EXPECT_TRUE(a.Has(state, layer)) << machine << " " << state;
  }
}
