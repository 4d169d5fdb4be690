/*
 * Holds the clock that World::Frame advances, and one generator, seeded by the system until Seed
 * is called, that Below and Between share.
 */
#include "time.h"

#include <random>

namespace engine {
double Time::now = 0, Time::frame = 0, Time::realNow = 0, Time::realFrame = 0, Time::scale = 1,
       Time::physicsBacklog = 0;
uint64_t Time::frameNumber = 0;
namespace {
std::mt19937_64 generator{std::random_device{}()};
}  // namespace

void Random::Seed(uint64_t seed) { generator.seed(seed); }
int Random::Below(int limit) { return limit > 0 ? int(generator() % uint64_t(limit)) : 0; }
float Random::Between(float min, float max) {
  // The upper 24 bits are as many as a float holds exactly, so the fraction runs from 0 to 1
  // inclusive.
  return min + (max - min) * float(generator() >> 40) / float((1 << 24) - 1);
}
}  // namespace engine
