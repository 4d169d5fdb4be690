#pragma once
#include <glm/glm.hpp>
#include <string>
#include <vector>

#include "engine/input/devices.h"
#include "engine/platform/platform.h"

namespace engine {

// The command line options.
struct Options {
  std::string content = Platform::ContentFolder(), data, scene;  // data: empty = the user's own folder
  std::vector<std::string> set;                                  // name=value
  glm::ivec2 size{0};                                            // of the device; 0 = the display's
  DeviceKind device = DeviceKind::Desktop;
  bool headless = false, console = false, settings = false, help = false;

  static Options Read(int argc, char** argv);  // throws std::invalid_argument
  static const char* const usage;
};

}  // namespace engine
