#include <gtest/gtest.h>

#include "engine/app/app.h"
#include "engine/app/console.h"
#include "engine/app/scenes.h"
#include "engine/render/models/renderer.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/find.h"
#include "engine/ui/ui.h"
#include "game/engine.h"
#include "offline_game.h"

static void PassFrames(int count) {
  while (count--) {
    App::Frame();
    Ui::Draw();
    Drawing::Frame();
  }
}

TEST(DevScenes, EachOpensAndLeadsBack) {
  Options options;
  options.size = {960, 540};
  const OfflineGame game("dev", options);
  Scenes::Show("dev");
  PassFrames(3);
  std::vector<std::string> buttons;
  for (const ShownElement& e : ListShown())
    if (e.type == "Button") buttons.push_back("Button[\"" + e.text + "\"]");
  EXPECT_GE(buttons.size(), 6u);
  for (const std::string& button : buttons) {
    EXPECT_EQ(Console::Run("press " + button), "ok") << button;
    PassFrames(20);
    EXPECT_NE(World::Scene()->name, "dev") << button;
    EXPECT_EQ(Console::Run("key back"), "ok");
    PassFrames(3);
    EXPECT_EQ(World::Scene()->name, "dev") << button;
  }
}

TEST(DevScenes, PartsOfAMatchCanBeHiddenAndShown) {
  Options options;
  options.device = DeviceKind::Phone;
  const OfflineGame game("dev_match", options);
  Scenes::Show("dev_match");
  ASSERT_EQ(Console::Run("expect InGameUI 20"), "ok");
  ASSERT_EQ(Console::Run("press Button[\"Hide Map Render\"]"), "ok");
  PassFrames(1);
  int partsOfMap = 0;
  World::Scene()->Find("MapObject")->Each<ModelRenderer>([&](auto& one) { partsOfMap += one.IsEnabled(); });
  EXPECT_EQ(partsOfMap, 0) << "even if it has never been drawn before";
  ASSERT_EQ(Console::Run("press Button[\"Hide Map Render\"]"), "ok");

  const auto drawn = [] { return ModelRenderer::All().size(); };
  const size_t before = drawn();
  for (const char* button : {"Hide Map Render", "Hide Character Render"}) {
    const std::string press = std::string("press Button[\"") + button + "\"]";
    EXPECT_EQ(Console::Run(press), "ok");
    EXPECT_LT(drawn(), before) << button;
    EXPECT_EQ(Console::Run(press), "ok");
    EXPECT_EQ(drawn(), before) << button;
  }
}
