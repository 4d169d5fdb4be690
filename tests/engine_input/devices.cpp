#include "engine/input/devices.h"

#include <gtest/gtest.h>

#include "engine/core/screen.h"
#include "engine/input/mouse.h"
#include "engine/input/touch.h"
#include "engine/input/typing.h"

using namespace engine;
using PointerPhase = PointerEvent::Phase;

struct Input : testing::Test {
  void TearDown() override {
    Devices::ReleaseAll();
    for (int i = 0; i < 3; ++i) Devices::Frame();
  }
};

TEST_F(Input, AShortTapIsNeverMissed) {
  Devices::Finger(77, PointerPhase::Down, {10, 20});
  Devices::Finger(77, PointerPhase::Move, {12, 20});
  Devices::Finger(77, PointerPhase::Up, {12, 20});
  Devices::Frame();
  ASSERT_EQ(Touches::All().size(), 1u);
  const float height = float(Screen::Size().y);
  EXPECT_EQ(Touches::All()[0].phase, ScreenTouch::Phase::Began);
  EXPECT_EQ(Touches::All()[0].position, glm::vec2(12, height - 20));
  ASSERT_EQ(PointerEvents::All().size(), 2u);
  EXPECT_EQ(PointerEvents::All()[0].at, glm::vec2(10, 20));
  Devices::Frame();
  ASSERT_EQ(Touches::All().size(), 1u);
  EXPECT_EQ(Touches::All()[0].phase, ScreenTouch::Phase::Ended);
  EXPECT_EQ(PointerEvents::All()[0].phase, PointerPhase::Up);
  Devices::Frame();
  EXPECT_TRUE(Touches::All().empty());
}

TEST_F(Input, FingerNumbersAreReused) {
  Devices::Finger(5, PointerPhase::Down, {});
  Devices::Finger(6, PointerPhase::Down, {});
  Devices::Frame();
  Devices::Finger(5, PointerPhase::Cancel, {});
  Devices::Frame();
  EXPECT_EQ(Touches::All()[0].phase, ScreenTouch::Phase::Cancelled);
  EXPECT_EQ(Touches::All()[1].phase, ScreenTouch::Phase::Stationary);
  Devices::Frame();
  Devices::Finger(9, PointerPhase::Down, {});
  Devices::Frame();
  EXPECT_EQ(Touches::All()[0].finger, 1);
  EXPECT_EQ(Touches::All()[1].finger, 0);
}

TEST_F(Input, APressJustBeforeTheGameIsLeftIsReleased) {
  Devices::Finger(77, PointerPhase::Down, {10, 20});
  Devices::Press(Key::W, true);
  Devices::ReleaseAll();
  for (int i = 0; i < 3; ++i) Devices::Frame();
  EXPECT_TRUE(Touches::All().empty());
  EXPECT_FALSE(Keys::Held(Key::W));
}

TEST_F(Input, TheMouseActsAsAFingerOnlyOnPhones) {
  for (DeviceKind kind : {DeviceKind::Desktop, DeviceKind::Phone}) {
    Devices::SetKind(kind);
    Devices::MouseTo({30, 40});
    Devices::Press(Key::MouseLeft, true);
    Devices::Frame();
    EXPECT_TRUE(Keys::Pressed(Key::MouseLeft)) << NameOf(kind);
    EXPECT_EQ(Touches::All().size(), kind == DeviceKind::Phone) << NameOf(kind);
    EXPECT_EQ(PointerEvents::All().back().phase, PointerPhase::Down) << NameOf(kind);
    EXPECT_EQ(PointerEvents::All().back().at, glm::vec2(30, 40)) << NameOf(kind);
    Devices::ReleaseAll();
    Devices::Frame();
    EXPECT_FALSE(Keys::Held(Key::MouseLeft)) << NameOf(kind);
    EXPECT_EQ(PointerEvents::All().back().phase, PointerPhase::Cancel) << NameOf(kind) << " must not click";
    Devices::Frame();
    EXPECT_TRUE(Touches::All().empty()) << NameOf(kind);
  }
}

TEST_F(Input, LockingTheMouseEndsAPressWithoutAClick) {
  Devices::SetKind(DeviceKind::Desktop);
  Devices::Press(Key::MouseLeft, true);
  Devices::Frame();
  Mouse::Lock(true);
  Devices::Press(Key::MouseLeft, false);
  Devices::Frame();
  Mouse::Lock(false);
  ASSERT_EQ(PointerEvents::All().size(), 1u);
  EXPECT_EQ(PointerEvents::All()[0].phase, PointerPhase::Cancel);
}

TEST_F(Input, TypedLettersAreNotGameKeys) {
  Typing::Begin();
  Devices::Press(Key::W, true);
  Devices::Type("w");
  Devices::Press(Key::Back, true);
  Devices::Frame();
  EXPECT_FALSE(Keys::Held(Key::W));
  EXPECT_TRUE(Keys::Pressed(Key::Back));
  std::string typed;
  while (auto e = Typing::Next()) typed += e->text + "|";
  EXPECT_EQ(typed, "|w||");
  Typing::End();
  EXPECT_TRUE(Keys::Held(Key::W));
}

TEST_F(Input, ShortcutsTypeNothing) {
  Devices::Press(Key::Control, true);
  Devices::Press(Key::C, true);
  Devices::Type("แ");
  Devices::Frame();
  while (auto e = Typing::Next()) EXPECT_EQ(e->text, "");
}
