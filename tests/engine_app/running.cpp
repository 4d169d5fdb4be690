/*
 * Runs the whole app headless, frame by frame, on a small content folder written for each test.
 * The fixture begins and ends the app around a test; in between, the test calls App::Frame itself
 * or lets console commands run the frames. Small components leave traces in static strings, from
 * which the tests read which callbacks ran and in what order.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/app/app.h"
#include "engine/app/clock.h"
#include "engine/app/console.h"
#include "engine/app/data_folder.h"
#include "engine/app/options.h"
#include "engine/app/preferences.h"
#include "engine/app/scenes.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/input/touch.h"
#include "engine/ui/input_field.h"

using namespace engine;
namespace fs = std::filesystem;

struct Probe : Component {
  // Static, so it can be read without finding the component and outlives the scene that holds it;
  // SetUp empties it for the next test.
  static inline std::string seen;
  void Started() override { seen += "started "; }
  void Frame() override {
    if (Keys::Pressed(Key::W)) seen += "w ";
    for (const ScreenTouch& t : Touches::All())
      if (t.phase == ScreenTouch::Phase::Ended) seen += "lifted ";
  }
};
COMPONENT(Probe, Component)

struct Form : Component {
  static inline std::string done;
  Ref<InputField> name;
  void Send() { done += "sent " + name->text + " "; }
  void Shut() { done += "shut "; }
};
COMPONENT(Form, Component, name, Send, Shut)

struct ClosesSoon : Component {
  int frames = 0;
  // The object stays active in its frames 1 and 2 and hides itself in the third, so a press that
  // waits for the panel finds its button gone.
  void Frame() override { object().SetActive(++frames < 3); }
};
COMPONENT(ClosesSoon, Component)

struct RunningApp : testing::Test {
  const fs::path folder = fs::temp_directory_path() / ("running-" + std::to_string(getpid()));
  void SetUp() override {
    Probe::seen.clear();
    fs::create_directories(folder / "scenes");
    std::ofstream(folder / "scenes/One.xml") << "<Probe/>";
    std::ofstream(folder / "theme.xml") << "<Theme/>";
    Options options;
    options.content = folder;
    options.data = folder / "data";
    options.headless = true;
    // Time then advances by a fixed step per frame instead of by the real clock; 600 frames make
    // 10 s, so a step is 1/60 s.
    Clock::UseSteps();
    App::Begin({"Test", "One"}, options);
  }
  void TearDown() override {
    // A fault raised during a test fails it here, even if its own checks passed.
    EXPECT_TRUE(Faults::All().empty());
    App::End();
    fs::remove_all(folder);
  }
};

TEST_F(RunningApp, ASceneLoadsInTheBackgroundUntilActivated) {
  SceneLoad load = Scenes::LoadInBackground("One");
  float last = load.Progress();
  for (int i = 0; i < 5; ++i) {
    App::Frame();
    EXPECT_GE(load.Progress(), last);
    last = load.Progress();
  }
  ASSERT_TRUE(load.Ready());
  EXPECT_EQ(last, 1);
  // The scene is fully loaded by now, yet its components must not start before Activate.
  EXPECT_EQ(Probe::seen, "");
  load.Activate();
  App::Frame();
  App::Frame();
  EXPECT_EQ(Probe::seen, "started ");
  EXPECT_EQ(World::Scene()->name, "One");

  { SceneLoad forgotten = Scenes::LoadInBackground("One"); }
  // The load dropped just above without being activated must not hold up the next scene. A scene
  // without a file still opens under its name and leaves exactly one error.
  Scenes::Show("Missing");
  App::Frame();
  EXPECT_EQ(World::Scene()->name, "Missing");
  EXPECT_EQ(ContentErrors::All().size(), 1u);
}

TEST_F(RunningApp, CanRunAgainInTheSameProcess) {
  App::End();
  SetUp();
  const Object* button = Template::Read({"test.xml", "<Button/>"})->Make();
  // The button and its image make two; if a second start registered the image once more, there
  // would be three.
  EXPECT_EQ(button->Components().size(), 2u) << "a button has only one image";
}

TEST_F(RunningApp, SavesPreferencesWhenHidden) {
  Preferences::SetInt("weapon set", 2);
  EXPECT_EQ(Console::Run("leave"), "ok");
  // Nothing here calls Preferences::Save, so the value can only be in the file because leaving
  // wrote it.
  EXPECT_NE(DataFolder::Read("preferences.json").value_or("").find("\"weapon set\": 2"), std::string::npos);
  EXPECT_EQ(Console::Run("return"), "ok");
}

TEST_F(RunningApp, ConsoleSendsRealInput) {
  Scenes::Show("One");
  EXPECT_EQ(Console::Run("wait 2"), "ok");
  EXPECT_EQ(Console::Run("key w"), "ok");
  EXPECT_EQ(Console::Run("touch 1 down 20 30"), "ok");
  EXPECT_EQ(Console::Run("touch 1 up"), "ok");
  // The test calls no App::Frame: the commands run the frames, and the key and the lifted finger
  // reach Probe through the same polling that a game uses.
  EXPECT_EQ(Probe::seen, "started w lifted ");
  EXPECT_EQ(Console::Run("touch 1 down 20"), "error: say where: x y");
  EXPECT_EQ(Console::Run("key ww"), "error: no key ww");
  EXPECT_EQ(Console::Run("fly"), "error: no command fly; see help");
  Log::Line("hello");
  EXPECT_EQ(Console::Run("log"), "hello\nok");
}

TEST_F(RunningApp, ConsoleFindsAndPressesVisibleControls) {
  std::ofstream(folder / "scenes/Screen.xml") << R"xml(<Canvas>
    <Panel id="menu" size="800 600">
      <Form id="form" size="800 600">
        <InputField id="name" size="300 60" at="0 100" submit="Send"/>
        <Button id="send" size="300 60" click="Send" text="two words"/>
        <Button id="covered" size="300 60" at="0 -100" click="Send"/>
        <Button id="lid" size="300 60" at="0 -100" click="Shut"/>
      </Form>
      <Panel id="brief" shown="false"><with.FadeIn/><with.ClosesSoon/><Button id="late" size="300 60"/></Panel>
    </Panel></Canvas>)xml";
  Content::Open(folder);
  Scenes::Show("Screen");
  for (DeviceKind kind : {DeviceKind::Desktop, DeviceKind::Phone}) {
    Devices::SetKind(kind);
    Form::done.clear();
    EXPECT_EQ(Console::Run("expect form/send"), "ok");
    EXPECT_EQ(Console::Run("type form/name to be dropped"), "ok");
    EXPECT_EQ(Console::Run("type form/name Somchai 2"), "ok");
    EXPECT_EQ(Console::Run("press [\"two words\"]"), "ok");
    EXPECT_EQ(Console::Run("press covered"), "error: it is covered by lid");
    // There is one "sent" because typing replaces the earlier text without submitting it, and the
    // press by label sends it. The press on "covered" is reported as an error but still lands on
    // the lid, which adds "shut".
    EXPECT_EQ(Form::done, "sent Somchai 2 shut ");
  }
  World::Scene()->Find("brief")->SetActive(true);
  EXPECT_EQ(Console::Run("press late"), "error: it has disappeared");
  EXPECT_EQ(Console::Run("expect nothing 0.1"), "error: there is no nothing now");
  // The position is that of a corner: 810 + 300 / 2 and 510 + 60 / 2 give the centre, 960,540.
  EXPECT_EQ(Console::Run("tree form/send"), "send Button 810,510 300x60 \"two words\"\nok");
}

TEST_F(RunningApp, FixedStepsWaitForOtherThreads) {
  std::atomic<bool> busy = false;
  double driven = 0;
  Clock::WaitFor("an answer", [&] { return busy.load(); });
  Clock::OnStep([&](double seconds) {
    driven += seconds;
    busy = true;
    std::thread([&] { busy = false; }).detach();
    return true;
  });
  const double before = Time::now;
  for (int i = 0; i < 600; ++i) {
    App::Frame();
    // Each step sets busy and only the other thread clears it, so finding it false after a frame
    // shows that the frame waited for that thread.
    ASSERT_FALSE(busy);
  }
  EXPECT_NEAR(Time::now - before, 10, 1e-6);
  // Waiting must not add to the time or lose any: 600 steps of 1/60 s are 10 s for the clock and
  // for the callback alike.
  EXPECT_NEAR(driven, 10, 1e-6);
}
