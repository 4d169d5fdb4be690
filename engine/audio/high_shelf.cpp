/*
 * Turns a frequency and a gain into filter coefficients, then filters samples in place. The last
 * two inputs and outputs stay in the object, so a signal can arrive in consecutive blocks.
 */
#include "high_shelf.h"

#include <cmath>
#include <utility>

namespace engine {

void HighShelf::Set(float frequency, float gain) {
  const float omega = 6.2831853f * frequency, cosine = std::cos(omega);
  const float slope = std::sin(omega) * std::sqrt(2 * gain);  // the steepest without a peak
  const float more = gain + 1, less = gain - 1;
  // With a gain of 1, less is 0 and the b values equal the a values, so sound passes unchanged.
  const float a0 = more - less * cosine + slope;
  b0 = gain * (more + less * cosine + slope) / a0;
  b1 = -2 * gain * (less + more * cosine) / a0;
  b2 = gain * (more + less * cosine - slope) / a0;
  a1 = 2 * (less - more * cosine) / a0;
  a2 = (more - less * cosine - slope) / a0;
}
void HighShelf::Process(std::span<float> samples) {
  HighShelf f = *this;  // a local copy stays in registers
  for (float& sample : samples) {
    const float x = sample, y = f.b0 * x + f.b1 * f.x1 + f.b2 * f.x2 - f.a2 * f.y2 - f.a1 * f.y1;
    f.x2 = std::exchange(f.x1, x);
    f.y2 = std::exchange(f.y1, y);
    sample = y;
  }
  if (std::abs(f.y1) < 1e-12f) f.y1 = f.y2 = 0;  // avoids denormal numbers, which are slow
  *this = f;
}

}  // namespace engine
