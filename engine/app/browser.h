#pragma once
#include <string>

namespace engine {

// The system's browser, for web pages outside the game.
struct Browser {
  static void Open(const std::string& address);  // anything but a web address is refused: some come from outside
  static void Allow(bool on);                    // off, as in tests: addresses are only noted
  static const std::string& Last();
};

}  // namespace engine
