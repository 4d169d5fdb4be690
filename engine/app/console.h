#pragma once
#include <string>
#include <string_view>

namespace engine {

// Plays by lines of text: what people, scripts and tests say to a running game. "help" lists the commands. Each runs as
// many frames as it needs.
struct Console {
  static std::string Run(std::string_view line);  // lines that end in "ok" or "error: why"
};

}  // namespace engine
