#pragma once
#include <optional>

#include "game/network/game_net.h"

// The answer of a server that the player waits for. A silent server counts as one that refuses; one that hangs up is
// reported as a lost connection.
class AwaitedAnswer {
 public:
  template <class Request>
  void Ask(const Request& request) {
    Send(request);
    Await();
  }
  void Await() { due = Time::now + patience; }
  void NoMore() { due.reset(); }
  bool IsMissing();  // to be asked once a frame, true once

 private:
  static constexpr double patience = 10;
  std::optional<double> due;
};
