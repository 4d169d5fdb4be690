#pragma once
#include <string>

namespace engine {

// The console's lines from standard input, without ever waiting for one. At their end the game ends.
class ConsoleInput {
 public:
  explicit ConsoleInput(bool on) : on(on), open(on) {}
  bool RunLine();  // false when there is none now

 private:
  void Receive();
  const bool on;
  bool open;
  std::string received;
};

}  // namespace engine
