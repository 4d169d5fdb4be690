#pragma once
#include <filesystem>

#include "engine/app/options.h"

// The client without servers and without a window, on a clock with fixed steps.
class OfflineGame {
 public:
  explicit OfflineGame(const char* scene, engine::Options options = {});  // doesn't show the scene yet
  ~OfflineGame();                                                         // fails the test if there was a fault

 private:
  std::filesystem::path data;
};
