#include "offline_game.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/app/app.h"
#include "engine/app/clock.h"
#include "engine/core/faults.h"
#include "engine/core/log.h"

using namespace engine;

OfflineGame::OfflineGame(const char* scene, Options options)
    : data(std::filesystem::temp_directory_path() / ("saltyard-offline-" + std::to_string(getpid()))) {
  Log::Quiet(true);
  options.content = CONTENT_FOLDER;
  options.data = data;
  options.headless = true;
  World::Reset();  // removes what earlier tests have left
  Clock::UseSteps();
  App::Begin({"Test", scene}, options);
}
OfflineGame::~OfflineGame() {
  EXPECT_EQ(Faults::All(), std::vector<std::string>());
  App::End();
  std::filesystem::remove_all(data);
}
