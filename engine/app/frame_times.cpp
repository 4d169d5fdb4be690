/*
 * Measures how much CPU time passes between Begin and End, sets apart what falls between
 * BeginDrawing and EndDrawing, and keeps totals and the eight costliest frames until the console
 * command prints and clears them. Each frame needs Begin first and End last, on the same thread,
 * since the clock counts one thread only.
 */
#include "frame_times.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <ctime>

#include "console.h"
#include "engine/core/world.h"

namespace engine {
namespace {
double CpuMilliseconds() {  // of this thread
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

struct FrameCost {
  double game, drawing, time;
  bool operator<(const FrameCost& o) const { return game + drawing > o.game + o.drawing; }  // longest first
};
std::array<FrameCost, 9> longest;  // the last one is a free slot for the next frame
int count = 0, above4 = 0, above16 = 0, above50 = 0;
double began = 0, drawingBegan = 0, drawing = 0, sum = 0;

std::string Report() {
  // max avoids a division by zero before the first frame.
  std::string all = fmt::format("{} frames, {:.2f} ms on average; {} over 4 ms, {} over 16 ms, {} over 50 ms\n", count,
                                sum / std::max(count, 1), above4, above16, above50);
  for (const FrameCost& frame : longest)
    if (&frame != &longest.back() && frame.game > 0)
      all += fmt::format("{:.1f} ms and {:.1f} ms of drawing at {:.2f} s\n", frame.game, frame.drawing, frame.time);
  longest = {};
  count = above4 = above16 = above50 = 0;
  sum = 0;
  return all + fmt::format("time now: {:.2f} s\n", Time::realNow);
}
const ConsoleCommand frames{"frames", "lists the longest frames since the last use of this command, in CPU time",
                            Report};
}  // namespace

void FrameTimes::Begin() {
  began = CpuMilliseconds();
  drawing = 0;
}
void FrameTimes::BeginDrawing() { drawingBegan = CpuMilliseconds(); }
void FrameTimes::EndDrawing() { drawing += CpuMilliseconds() - drawingBegan; }
void FrameTimes::End() {
  const double all = CpuMilliseconds() - began;
  // The last slot holds the cheapest of the nine, which may be overwritten; sorting then moves the
  // new frame up if it cost more than others. With 10 ms in all and 4 of drawing, game is 6.
  longest.back() = {all - drawing, drawing, Time::realNow};
  std::sort(longest.begin(), longest.end());
  ++count;
  sum += all;
  above4 += all > 4;
  above16 += all > 16;
  above50 += all > 50;
}
}  // namespace engine
