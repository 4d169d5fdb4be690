#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>

// A sum that stays within the range of int, because servers may send any number.
inline int LimitedSum(int64_t a, int64_t b) {
  return int(std::clamp<int64_t>(a + b, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}
