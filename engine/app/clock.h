#pragma once
#include <ctime>
#include <functional>
#include <string>

namespace engine {

// Decides when the next frame starts. In real time there are 60 frames per second. In step mode, which tests use,
// frames follow each other at once and count as 1/60 second each, but none starts before pending replies have arrived.
// So a test that waits for ten seconds takes milliseconds, and no reply is ever late.
struct Clock {
  static constexpr double step = 1. / 60;

  // Waits for the next frame and returns the seconds since the last one. Runs at a fifth of the frame rate while the
  // game isn't visible.
  static double Next(bool isVisible = true);
  static bool IsLate();  // the next frame is overdue
  // `length` returns the seconds that the next frame counts as; without it, always 1/60.
  static void UseSteps(std::function<double()> length = nullptr);
  static void UseRealTime();
  static bool IsInSteps();
  static std::time_t Date();  // the current date; in step mode it advances with the steps

  // For step mode only. Adds a callback that runs before each step and returns whether there may be work in
  // progress outside. If so, the step waits until nothing is busy.
  static void OnStep(std::function<bool(double seconds)> callback);
  static void OnIdleStep(std::function<bool(double seconds)> callback);  // the same, after that wait
  // Adds something that may be busy: sockets, requests, servers.
  static void WaitFor(std::string name, std::function<bool()> isBusy);
  static void WaitUntilIdle();  // without starting the next step
};

}  // namespace engine
