#pragma once
#include <string>
#include <string_view>

namespace engine {

// Plays by lines of text: what people, scripts and tests say to a running game. "help" lists the commands. Each runs as
// many frames as it needs.
struct Console {
  static std::string Run(std::string_view line);  // lines that end in "ok" or "error: why"
};

// One that the game adds, beside what it tells of. The answer is lines, or a throw with the reason why there is none.
//   static const ConsoleCommand match{"match", "how it stands", HowItStands};
struct ConsoleCommand {
  ConsoleCommand(const char* name, const char* use, std::string (*answer)());
  ConsoleCommand(const char* name, const char* use, std::string (*answer)(std::string_view words));
};

}  // namespace engine
