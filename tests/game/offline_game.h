#pragma once
#include <filesystem>

#include "engine/app/options.h"

// The client alone: without servers and without a window, on a clock of steps.
class OfflineGame {
 public:
  explicit OfflineGame(const char* scene, engine::Options options = {});  // nothing is shown yet
  ~OfflineGame();                                                         // there must have been no fault

 private:
  std::filesystem::path data;
};
