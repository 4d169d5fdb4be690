#include <gtest/gtest.h>

#include "engine/core/type.h"

using namespace engine;

static int alive = 0;
struct Counted {
  Counted() { ++alive; }
  Counted(const Counted&) { ++alive; }
  Counted(Counted&&) noexcept { ++alive; }
  ~Counted() { --alive; }
  int v = 1;
};
static Counted Make() { return {}; }

struct Steps : Component {
  std::string log;
  RoutineHandle self;
  Routine Inner(int n) {
    for (int i = 0; i < n; ++i) {
      log += "i";
      co_await NextFrame();
    }
  }
  Routine Outer() {
    log += "1";
    co_await Inner(2);
    log += "2";
    co_await Seconds(0.5);
    log += "3";
  }
  Routine Thrower() {
    co_await NextFrame();
    throw std::runtime_error("boom");
  }
  Routine Catcher() {
    try {
      co_await Thrower();
    } catch (const std::exception& e) {
      log += e.what();
    }
    co_await NextFrame();
    log += "!";
  }
  Routine Hides() {
    log += "a";
    object().SetActive(false);
    log += "b";
    co_await NextFrame();
    log += "never";
  }
  Routine StopsItself() {
    co_await NextFrame();
    self.Stop();
    log += "x";
    co_await NextFrame();
    log += "never";
  }
  Routine Temporaries(Counted c, std::string s) {
    Counted local = Make();
    int n = 0;
    co_await Until([&] { return ++n == 3 && c.v == 1 && s == std::string(40, 'q'); });
    log += s.size() == 40 ? "ok" : "bad";
    for (int v : std::vector<int>{1, 2, 3}) {
      co_await NextFrame();
      log += char('0' + v);
    }
    Counted pick = (c.v ? Make() : Counted{});
    if (bool yes = true; yes) co_await Frames(2);
    log += ".";
  }
  RoutineOf<std::string> Name(bool known) {
    co_await NextFrame();
    if (!known) throw std::runtime_error("?");
    co_return std::string(40, 'n');
  }
  RoutineOf<std::unique_ptr<Counted>> MakeLater() {
    if ((co_await Name(true)).size() != 40) co_return nullptr;
    co_return std::make_unique<Counted>();
  }
  Routine Receives() {
    auto made = co_await MakeLater();
    log += made ? (co_await Name(true)).substr(38) : "none";
    try {
      log += co_await Name(false);
    } catch (const std::exception& e) {
      log += e.what();
    }
  }
  Routine Failing() {
    co_await Until([]() -> bool { throw std::runtime_error("asked in vain"); });
    log += "never";
  }
  void Frame() override {
    if (log == "start") Run(FromFrame());
  }
  Routine FromFrame() {
    log = "now";
    co_await NextFrame();
    log += " next";
  }
};
COMPONENT(Steps, Component)

static void Pass(int frames) {
  for (int i = 0; i < frames; ++i) World::Frame(1. / 60);
}

struct RoutineTest : testing::Test {
  Object* o = (World::Reset(), World::Make("r"));
  Steps* s = o->Add<Steps>();
};

TEST_F(RoutineTest, RunTheirFirstStepImmediately) {
  RoutineHandle r = s->Run(s->Outer());
  EXPECT_EQ(s->log, "1i");
  Pass(2);
  EXPECT_EQ(s->log, "1ii2");
  Pass(35);
  EXPECT_EQ(s->log, "1ii23");
  EXPECT_FALSE(r);
}
TEST_F(RoutineTest, WhenStartedInAFrameContinueInTheNext) {
  s->log = "start";
  Pass(1);
  EXPECT_EQ(s->log, "now");
  Pass(1);
  EXPECT_EQ(s->log, "now next");
}
TEST_F(RoutineTest, ExceptionsReachTheCallerOrTheLog) {
  s->Run(s->Catcher());
  Pass(5);
  EXPECT_EQ(s->log, "boom!");
  EXPECT_TRUE(Faults::All().empty());
  s->Run(s->Thrower());
  s->Run(s->Failing());
  Pass(5);
  EXPECT_EQ(Faults::All().size(), 2u);
  EXPECT_EQ(Routines::Count(), 0u);
}
TEST_F(RoutineTest, ReturnValues) {
  s->Run(s->Receives());
  Pass(3);
  EXPECT_EQ(s->log, "nn?");
  EXPECT_EQ(alive, 0);
  s->Run(s->MakeLater());  // the result is ignored
  Pass(2);
  EXPECT_EQ(alive, 0);
}
TEST_F(RoutineTest, EndWithTheirOwnerOrWhenStopped) {
  RoutineHandle r = s->Run(s->Hides());
  EXPECT_EQ(s->log, "ab");
  EXPECT_FALSE(r);
  EXPECT_FALSE(s->Run(s->Outer())) << "nothing starts on a hidden object";
  o->SetActive(true);
  Pass(5);
  EXPECT_EQ(s->log, "ab") << "showing the object again doesn't resume it";
  s->log = "";
  s->self = s->Run(s->StopsItself());
  Pass(5);
  EXPECT_EQ(s->log, "x");
}
TEST_F(RoutineTest, KeepAndReleaseTheirVariables) {
  s->Run(s->Temporaries({}, std::string(40, 'q')));
  EXPECT_GT(alive, 0);
  Pass(20);
  EXPECT_EQ(s->log, "ok123.");
  EXPECT_EQ(alive, 0);
  s->Run(s->Temporaries({}, std::string(40, 'q')));
  World::Destroy(o);
  Pass(2);
  EXPECT_EQ(alive, 0);
  EXPECT_EQ(Routines::Count(), 0u);
}
