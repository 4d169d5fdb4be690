#pragma once
#include <string>

namespace engine {

// Reads console commands from standard input without blocking. The game quits at the end of the input.
class ConsoleInput {
 public:
  explicit ConsoleInput(bool on) : on(on), open(on) {}
  bool RunLine();  // false if there is no line yet

 private:
  void Receive();
  const bool on;
  bool open;
  std::string received;
};

}  // namespace engine
