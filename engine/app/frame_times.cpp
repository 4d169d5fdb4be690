#include "frame_times.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <ctime>

#include "console.h"
#include "engine/core/world.h"

namespace engine {
namespace {
double Spent() {  // CPU time of this thread in milliseconds
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

struct One {
  double own, drawing, when;
  bool operator<(const One& o) const { return own + drawing > o.own + o.drawing; }  // longest first
};
std::array<One, 9> longest;  // the last one is a free slot for the next frame
int count = 0, above4 = 0, above16 = 0, above50 = 0;
double began = 0, drawingBegan = 0, drawing = 0, sum = 0;

std::string Tell() {
  std::string all = fmt::format("{} frames of {:.2f} ms; {} above 4, {} above 16, {} above 50 ms\n", count,
                                sum / std::max(count, 1), above4, above16, above50);
  for (const One& one : longest)
    if (&one != &longest.back() && one.own > 0)
      all += fmt::format("{:.1f} ms and {:.1f} of drawing at {:.2f} s\n", one.own, one.drawing, one.when);
  longest = {};
  count = above4 = above16 = above50 = 0;
  sum = 0;
  return all + fmt::format("now it is {:.2f} s\n", Time::realNow);
}
const ConsoleCommand frames{"frames", "the longest frames since the last asking, in processor time", Tell};
}  // namespace

void FrameTimes::Begin() {
  began = Spent();
  drawing = 0;
}
void FrameTimes::BeginDrawing() { drawingBegan = Spent(); }
void FrameTimes::EndDrawing() { drawing += Spent() - drawingBegan; }
void FrameTimes::End() {
  const double all = Spent() - began;
  longest.back() = {all - drawing, drawing, Time::realNow};
  std::sort(longest.begin(), longest.end());
  ++count;
  sum += all;
  above4 += all > 4;
  above16 += all > 16;
  above50 += all > 50;
}
}  // namespace engine
