/*
 * Derives filter weights from a pitch and a part, and applies them in place. Set leaves the
 * remembered samples alone, so the weights can change between two blocks of one signal.
 */
#include "shelf.h"

#include <cmath>
#include <utility>

namespace engine {

void Shelf::Set(float pitch, float part) {
  const float turn = 6.2831853f * pitch, c = std::cos(turn), s = std::sin(turn) * std::sqrt(2 * part);
  const float more = part + 1, less = part - 1, all = more - less * c + s;
  in0 = part * (more + less * c + s) / all;
  in1 = -2 * part * (less + more * c) / all;
  in2 = part * (more + less * c - s) / all;
  // Both output weights are stored negated, which is why Pass adds all five terms.
  out1 = -2 * (less - more * c) / all;
  out2 = -(more - less * c - s) / all;
}
void Shelf::Pass(std::span<float> samples) {
  Shelf s = *this;  // a local copy stays in registers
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
