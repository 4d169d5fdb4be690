#pragma once
#include <chrono>

#include "clock.h"
#include "engine/core/routine.h"

namespace engine {

// Spreads long work over several frames: between two steps, `co_await share` only waits for the next frame once this
// frame's time is used up. In step mode a frame has a fixed number of steps, whatever the machine does.
class FrameBudget final : public Wait {
 public:
  bool await_ready() noexcept { return Clock::IsInSteps() ? ++steps < maxSteps : Now() - start < limit; }
  bool Ready() override {
    start = Now();
    steps = 0;
    return true;
  }

 private:
  static constexpr std::chrono::milliseconds limit{12};
  static constexpr int maxSteps = 20;
  static std::chrono::steady_clock::time_point Now() { return std::chrono::steady_clock::now(); }
  std::chrono::steady_clock::time_point start = Now();
  int steps = 0;
};

}  // namespace engine
