#pragma once
#include <span>

namespace engine {

// A high-shelf filter: changes the volume above a frequency, by a factor at that frequency and its square far above.
class HighShelf {
 public:
  void Set(float frequency, float gain);  // frequency: as a fraction of the sample rate
  void Process(std::span<float> samples);

 private:
  float in0 = 1, in1 = 0, in2 = 0, out1 = 0, out2 = 0;  // filter coefficients
  float x1 = 0, x2 = 0, y1 = 0, y2 = 0;                 // the last two input and output samples
};

}  // namespace engine
