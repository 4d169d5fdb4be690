#include "time.h"

#include <random>

namespace engine {
double Time::now = 0, Time::frame = 0, Time::realNow = 0, Time::realFrame = 0, Time::scale = 1, Time::sincePhysics = 0;
uint64_t Time::frameNumber = 0;
namespace {
struct {
  bool set = false;
  Time::Moment at;
  double since = 0;
} calendar;
std::mt19937_64 numbers{std::random_device{}()};
}  // namespace

Time::Moment Time::Calendar() {
  if (!calendar.set) return std::chrono::system_clock::now();
  return calendar.at +
         std::chrono::duration_cast<Moment::duration>(std::chrono::duration<double>(realNow - calendar.since));
}
void Time::SetCalendar(Moment moment) { calendar = {true, moment, realNow}; }

void Random::Seed(uint64_t seed) { numbers.seed(seed); }
int Random::Below(int limit) { return limit > 0 ? int(numbers() % uint64_t(limit)) : 0; }
float Random::Between(float least, float most) {
  return least + (most - least) * float(numbers() >> 40) / float((1 << 24) - 1);
}
}  // namespace engine
