#include "high_shelf.h"

#include <cmath>
#include <utility>

namespace engine {

void HighShelf::Set(float frequency, float gain) {
  const float angle = 6.2831853f * frequency, c = std::cos(angle), s = std::sin(angle) * std::sqrt(2 * gain);
  const float more = gain + 1, less = gain - 1, all = more - less * c + s;
  in0 = gain * (more + less * c + s) / all;
  in1 = -2 * gain * (less + more * c) / all;
  in2 = gain * (more + less * c - s) / all;
  out1 = -2 * (less - more * c) / all;
  out2 = -(more - less * c - s) / all;
}
void HighShelf::Process(std::span<float> samples) {
  HighShelf s = *this;  // a local copy stays in registers
  for (float& sample : samples) {
    const float x = sample, y = s.in0 * x + s.in1 * s.x1 + s.in2 * s.x2 + s.out2 * s.y2 + s.out1 * s.y1;
    s.x2 = std::exchange(s.x1, x);
    s.y2 = std::exchange(s.y1, y);
    sample = y;
  }
  if (std::abs(s.y1) < 1e-12f) s.y1 = s.y2 = 0;  // avoids denormal numbers, which are slow
  *this = s;
}

}  // namespace engine
