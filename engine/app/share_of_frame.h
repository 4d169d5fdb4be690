#pragma once
#include <chrono>

#include "clock.h"
#include "engine/core/routine.h"

namespace engine {

// Between two steps of long work: co_await share goes on at once while the frame has time left for it. When the clock
// runs in steps, a frame has room for so many, whatever the machine does.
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
