#pragma once
#include <string>

namespace engine {

// Opens web pages in the system's browser.
struct Browser {
  static void Open(const std::string& address);  // only http(s), because some addresses come from outside the game
  static void Allow(bool on);                    // off in tests: addresses are only recorded
  static const std::string& LastAddress();
};

}  // namespace engine
