#pragma once
#include <chrono>
#include <deque>
#include <functional>

#include "clock.h"
#include "engine/core/routine.h"

namespace engine {

// Long work that is done in the order given, a few steps in each frame, so that none has to wait for all of it.
using Steps = std::deque<std::function<void()>>;

// Between two steps: co_await share goes on at once while the frame has time left for it. When the clock runs in steps,
// a frame has room for so many, whatever the machine does.
class ShareOfFrame final : public Wait {
 public:
  bool await_ready() noexcept { return Clock::IsInSteps() ? ++done < most : Now() - began < share; }
  bool Ready() override {
    began = Now();
    done = 0;
    return true;
  }

 private:
  static constexpr std::chrono::milliseconds share{8};
  static constexpr int most = 20;
  static std::chrono::steady_clock::time_point Now() { return std::chrono::steady_clock::now(); }
  std::chrono::steady_clock::time_point began = Now();
  int done = 0;
};

}  // namespace engine
