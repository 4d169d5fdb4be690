#pragma once
#include <random>

// The random numbers behind capsules, boxes and prizes.
inline std::mt19937& RandomEngine() {
  static std::mt19937 random{std::random_device{}()};
  return random;
}
template <class Number>
Number RandomBelow(Number end) {
  return std::uniform_int_distribution<Number>(0, end - 1)(RandomEngine());
}
