#pragma once
#include <ctime>
#include <functional>
#include <string>

namespace engine {

// When the next frame comes. Real time gives sixty a second. In steps, frames follow each other at once, each a
// sixtieth of a second long, but none comes before everything outside has arrived: a test that waits ten seconds takes
// milliseconds, and no answer is ever late.
struct Clock {
  static constexpr double step = 1. / 60;

  // Waits for the frame and says how many seconds have passed since the last one. When nobody sees the game, it does
  // with a fifth of them.
  static double Next(bool isSeen = true);
  static bool IsLate();  // the next frame should have begun already
  static void UseSteps();
  static bool IsInSteps();
  static std::time_t Date();  // in steps it moves with them

  // For steps only. Whoever is outside hears of each step before its frame, and says whether anything has begun there
  // since the last one. As long as nobody has, all of them still rest, and none is asked.
  static void Drive(std::function<bool(double seconds)> other);
  static void WaitFor(std::string what, std::function<bool()> isBusy);  // sockets, requests, servers
};

}  // namespace engine
