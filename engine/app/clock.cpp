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

struct Outside {
  std::string name;
  std::function<bool()> isBusy;
};
bool inSteps = false;
std::time_t firstStep = 0;
double before = 0;  // seconds of earlier games in this process
std::vector<Outside> outside;
std::vector<std::function<bool(double)>> others;

// Waits until nothing has been busy for two rounds, because one side may send something to another that was just
// checked.
void WaitForOutside() {
  const auto began = Steady::now();
  for (size_t quiet = 0, at = 0; quiet < 2 * outside.size(); at = (at + 1) % outside.size()) {
    if (!outside[at].isBusy()) {
      ++quiet;
      continue;
    }
    quiet = 0;
    if (Steady::now() - began > 20s) throw std::runtime_error("nothing comes from " + outside[at].name);
    std::this_thread::sleep_for(20us);
  }
}
double NextStep() {
  bool hasBegun = false;
  for (auto& advance : others) hasBegun |= advance(Clock::step);
  if (hasBegun) WaitForOutside();
  return Clock::step;
}

// Frames are scheduled at fixed intervals, so that delays by a display with another refresh rate average out.
const auto length = std::chrono::duration_cast<Steady::duration>(std::chrono::duration<double>(Clock::step));
Steady::time_point due;  // in the past: the first frame starts at once
double NextReal(bool isSeen) {
  static Steady::time_point last = Steady::now();
  due += isSeen ? length : length * 5;  // physics can't keep up with longer frames
  if (due < Steady::now() - length) due = Steady::now();
  std::this_thread::sleep_until(due);
  const auto now = Steady::now();
  return std::chrono::duration<double>(now - std::exchange(last, now)).count();
}
}  // namespace

double Clock::Next(bool isSeen) { return inSteps ? NextStep() : NextReal(isSeen); }
bool Clock::IsLate() { return !inSteps && due + length <= Steady::now(); }
void Clock::UseSteps() {
  inSteps = true;
  firstStep = std::time(nullptr);
  before = Time::realNow;
  outside.clear();  // left over from an earlier game in this process
  others.clear();
}
bool Clock::IsInSteps() { return inSteps; }
std::time_t Clock::Date() { return inSteps ? firstStep + std::time_t(Time::realNow - before) : std::time(nullptr); }
void Clock::WaitFor(std::string what, std::function<bool()> isBusy) {
  outside.push_back({std::move(what), std::move(isBusy)});
}
void Clock::Drive(std::function<bool(double)> other) { others.push_back(std::move(other)); }
}  // namespace engine
