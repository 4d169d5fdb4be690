#pragma once
#include <string>
#include <string_view>

namespace engine {

// Controls a running game by text commands, for people, scripts and tests. "help" lists them. Each command runs as many
// frames as it needs.
struct Console {
  static std::string Run(std::string_view line);  // returns lines; the last one is "ok" or "error: reason"
};

// A command that the game adds. Its function returns lines, or throws with the reason for a failure.
//   static const ConsoleCommand match{"match", "prints the state of the match", DescribeMatch};
struct ConsoleCommand {
  ConsoleCommand(const char* name, const char* usage, std::string (*answer)());
  ConsoleCommand(const char* name, const char* usage, std::string (*answer)(std::string_view arguments));
};

}  // namespace engine
