#pragma once
#include <chrono>

#include "clock.h"
#include "engine/core/routine.h"

namespace engine {

// Spreads long work over several frames: between two steps, `co_await share` only waits for the next frame once this
// frame's time is used up. In step mode a frame has a fixed number of steps, whatever the machine does.
class ShareOfFrame final : public Wait {
 public:
  bool await_ready() noexcept { return Clock::IsInSteps() ? ++done < most : Now() - began < share; }
  bool Ready() override {
    began = Now();
    done = 0;
    return true;
  }

 private:
  static constexpr std::chrono::milliseconds share{12};
  static constexpr int most = 20;
  static std::chrono::steady_clock::time_point Now() { return std::chrono::steady_clock::now(); }
  std::chrono::steady_clock::time_point began = Now();
  int done = 0;
};

}  // namespace engine
