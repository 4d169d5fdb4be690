#pragma once
#include <gtest/gtest.h>

#include "engine/core/screen.h"
#include "engine/input/devices.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/find.h"
#include "engine/ui/ui.h"
#include "engine/ui/widgets.h"

// A canvas of 1920 x 1080 pixels with the real theme, and simulated fingers.
struct UiTest : testing::Test {
  engine::Ref<engine::Canvas> canvas;

  void SetUp() override {
    using namespace engine;
    Screen::SetSize({1920, 1080});
    Screen::SetDevice({});
    Content::Open(CONTENT_FOLDER);
    Markup::LoadTheme("theme");
    static const bool begun = (Ui::Begin(), true);
    (void)begun;
    canvas = World::Make("Canvas")->Add<Canvas>();
    Frames();
  }
  void TearDown() override {
    EXPECT_TRUE(engine::Faults::All().empty());
    engine::Drawing::Frame();  // submitted meshes must live until they are drawn
    engine::World::Reset();
  }
  engine::Object* Make(const std::string& xml) {
    source = engine::Template::Read({"test.xml", xml});
    engine::Object* o = source->Make(&canvas->object());
    Frames();
    return o;
  }
  void Frames(int count = 1) {
    while (count--) {
      engine::Devices::Frame();
      engine::World::Frame(1. / 60);
    }
  }
  void Finger(int finger, engine::PointerEvent::Phase phase, glm::vec2 at) {
    engine::Devices::Finger(finger, phase, at);
    Frames();
  }
  void Press(glm::vec2 at) {
    Finger(9, engine::PointerEvent::Phase::Down, at);
    Finger(9, engine::PointerEvent::Phase::Up, at);
  }
  void Press(std::string_view path) {
    engine::Found found = engine::FindShown(path);
    ASSERT_TRUE(found.element) << found.problem;
    Press(engine::PressPoint(*found.element));
  }

 private:
  std::shared_ptr<engine::Template> source;
};
