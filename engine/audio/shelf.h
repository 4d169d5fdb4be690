#pragma once
#include <span>

namespace engine {

// Changes how loud all that is higher than a pitch is: at the pitch itself by a part, far above it by the square of
// that.
class Shelf {
 public:
  void Set(float pitch, float part);  // the pitch in parts of the samples' rate
  void Pass(std::span<float> samples);

 private:
  float in0 = 1, in1 = 0, in2 = 0, out1 = 0, out2 = 0;  // how much each sample counts
  float x1 = 0, x2 = 0, y1 = 0, y2 = 0;                 // the last two, before and after
};

}  // namespace engine
