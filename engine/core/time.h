#pragma once
#include <cstdint>

namespace engine {

// The clocks of the game. Game time moves with the frames and can stand still; real time always goes on.
struct Time {
  static double now;      // seconds of game time since the start
  static double frame;    // game time of this frame; inside a physics step, that of the step
  static double realNow;  // the same, whatever the game's own time does
  static double realFrame;
  static uint64_t frameNumber;
  static double scale;  // 0: game time stands still
  static constexpr double physicsStep = 1. / 60;
  static double sincePhysics;  // game time that the physics has still to catch up, less than a step
};

// The game's own random numbers: the same seed, the same game.
struct Random {
  static void Seed(uint64_t seed);
  static int Below(int limit);                    // 0 to limit - 1; 0 when there is nothing below
  static float Between(float least, float most);  // both ends included
};

}  // namespace engine
