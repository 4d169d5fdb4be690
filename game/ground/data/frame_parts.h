#pragma once
#include <algorithm>
#include <cmath>

// What comes to the same on a slow machine and on a fast one.

// From one value towards another: at a rate of 1, a second leaves a third of the way.
inline float Near(float from, float to, float rate, float seconds) {
  return to + (from - to) * std::exp(-rate * seconds);
}

// Goes through a long frame in several parts.
template <class Step>
void InParts(double seconds, Step step) {
  constexpr double longest = 1 / 50.;
  const int parts = std::max(1, int(std::ceil(seconds / longest - .01)));
  for (int i = 0; i < parts; ++i) step(float(seconds / parts));
}
