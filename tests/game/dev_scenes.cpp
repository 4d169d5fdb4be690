#include <gtest/gtest.h>

#include <filesystem>

#include "engine/app/app.h"
#include "engine/app/clock.h"
#include "engine/app/console.h"
#include "engine/app/options.h"
#include "engine/app/scenes.h"
#include "engine/core/faults.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/find.h"
#include "engine/ui/ui.h"
#include "game/engine.h"

static void Pass(int count) {
  while (count--) {
    App::Frame();
    Ui::Draw();
    Drawing::Frame();
  }
}

TEST(DevScenes, EachOpensAndLeadsBack) {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("dev-" + std::to_string(getpid()));
  Log::Quiet(true);
  Options options;
  options.content = CONTENT_FOLDER;
  options.data = folder;
  options.headless = true;
  options.size = {960, 540};
  Clock::UseSteps();
  App::Begin({"Test", "dev"}, options);
  Scenes::Show("dev");
  Pass(3);
  std::vector<std::string> buttons;
  for (const ShownElement& e : ListShown())
    if (e.type == "Button") buttons.push_back("Button[\"" + e.text + "\"]");
  EXPECT_GE(buttons.size(), 6u);
  for (const std::string& button : buttons) {
    EXPECT_EQ(Console::Run("press " + button), "ok") << button;
    Pass(20);
    EXPECT_NE(World::Scene()->name, "dev") << button;
    EXPECT_EQ(Console::Run("key back"), "ok");
    Pass(3);
    EXPECT_EQ(World::Scene()->name, "dev") << button;
  }
  EXPECT_EQ(Faults::All(), std::vector<std::string>());
  App::End();
  std::filesystem::remove_all(folder);
}
