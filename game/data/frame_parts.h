#pragma once
#include <algorithm>
#include <cmath>

// Goes through a long frame in several parts, so that a slow machine comes to the same as a fast one.
template <class Step>
void InParts(double seconds, Step step) {
  constexpr double longest = 1 / 50.;
  const int parts = std::max(1, int(std::ceil(seconds / longest - .01)));
  for (int i = 0; i < parts; ++i) step(float(seconds / parts));
}
