#include "clock.h"

#include <chrono>
#include <stdexcept>
#include <thread>
#include <utility>
#include <vector>

#include "engine/core/time.h"

namespace engine {
namespace {
using Steady = std::chrono::steady_clock;
using namespace std::chrono_literals;

struct BusyCheck {
  std::string name;
  std::function<bool()> isBusy;
};
bool inSteps = false;
std::function<double()> stepLength;
std::time_t startDate = 0;
double earlierSeconds = 0;  // real time of earlier games in this process
std::vector<BusyCheck> busyChecks;
std::vector<std::function<bool(double)>> stepCallbacks, idleStepCallbacks;

double NextStep() {
  const double seconds = stepLength ? stepLength() : Clock::step;
  for (const auto* callbacks : {&stepCallbacks, &idleStepCallbacks}) {
    bool mayBeBusy = false;
    for (auto& advance : *callbacks) mayBeBusy |= advance(seconds);
    if (mayBeBusy) Clock::WaitUntilIdle();
  }
  return seconds;
}

// Frames are scheduled at fixed intervals, so that delays by a display with another refresh rate average out.
const auto frameLength = std::chrono::duration_cast<Steady::duration>(std::chrono::duration<double>(Clock::step));
Steady::time_point due;  // in the past: the first frame starts at once
double NextReal(bool isVisible) {
  static Steady::time_point last = Steady::now();
  due += isVisible ? frameLength : frameLength * 5;  // physics can't keep up with longer frames
  if (due < Steady::now() - frameLength) due = Steady::now();
  std::this_thread::sleep_until(due);
  const auto now = Steady::now();
  return std::chrono::duration<double>(now - std::exchange(last, now)).count();
}
}  // namespace

// Waits until nothing has been busy for two rounds, because one side may send something to another that was just
// checked.
void Clock::WaitUntilIdle() {
  const auto began = Steady::now();
  for (size_t idleCount = 0, at = 0; idleCount < 2 * busyChecks.size(); at = (at + 1) % busyChecks.size()) {
    if (!busyChecks[at].isBusy()) {
      ++idleCount;
      continue;
    }
    idleCount = 0;
    if (Steady::now() - began > 20s) throw std::runtime_error("timed out waiting for " + busyChecks[at].name);
    std::this_thread::sleep_for(20us);
  }
}

double Clock::Next(bool isVisible) { return inSteps ? NextStep() : NextReal(isVisible); }
bool Clock::IsLate() { return !inSteps && due + frameLength <= Steady::now(); }
void Clock::UseSteps(std::function<double()> length) {
  inSteps = true;
  stepLength = std::move(length);
  startDate = std::time(nullptr);
  earlierSeconds = Time::realNow;
}
void Clock::UseRealTime() {
  inSteps = false;
  busyChecks.clear();
  stepCallbacks.clear();
  idleStepCallbacks.clear();
}
bool Clock::IsInSteps() { return inSteps; }
std::time_t Clock::Date() {
  return inSteps ? startDate + std::time_t(Time::realNow - earlierSeconds) : std::time(nullptr);
}
void Clock::WaitFor(std::string name, std::function<bool()> isBusy) {
  busyChecks.push_back({std::move(name), std::move(isBusy)});
}
void Clock::OnStep(std::function<bool(double)> callback) { stepCallbacks.push_back(std::move(callback)); }
void Clock::OnIdleStep(std::function<bool(double)> callback) { idleStepCallbacks.push_back(std::move(callback)); }
}  // namespace engine
