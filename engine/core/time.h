#pragma once
#include <cstdint>

namespace engine {

// Game time advances with the frames and can be scaled or paused; real time always goes on.
struct Time {
  static double now;      // seconds of game time since the start
  static double frame;    // game time of this frame; in a physics step, of that step
  static double realNow;  // the same in real time
  static double realFrame;
  static uint64_t frameNumber;
  static double scale;  // 0 = game time is paused
  static constexpr double physicsStep = 1. / 60;
  static double physicsBacklog;  // game time not yet simulated, less than a step
};

// The game's random numbers: the same seed gives the same sequence.
struct Random {
  static void Seed(uint64_t seed);
  static int Below(int limit);                 // 0 to limit - 1; 0 if the limit is 0 or less
  static float Between(float min, float max);  // both ends included
};

}  // namespace engine
