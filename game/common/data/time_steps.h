#pragma once
#include <algorithm>
#include <cmath>

// Helpers whose results don't depend on the frame rate.

// Exponential approach: at rate 1, about a third of the distance is left after one second.
inline float Damp(float from, float to, float rate, float seconds) {
  return to + (from - to) * std::exp(-rate * seconds);
}

// Splits a long frame into steps of at most 1/50 s.
template <class Step>
void InSubsteps(double seconds, Step step) {
  constexpr double maxStep = 1 / 50.;
  const int steps = std::max(1, int(std::ceil(seconds / maxStep - .01)));
  for (int i = 0; i < steps; ++i) step(float(seconds / steps));
}
