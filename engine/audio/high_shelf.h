#pragma once
#include <span>

namespace engine {

// A high-shelf filter: changes the volume above a frequency, by a factor at that frequency and its square far above. It
// is a biquad, in the usual notation.
class HighShelf {
 public:
  void Set(float frequency, float gain);  // frequency: as a fraction of the sample rate
  void Process(std::span<float> samples);

 private:
  float b0 = 1, b1 = 0, b2 = 0, a1 = 0, a2 = 0;  // of the input (b) and the output (a), divided by a0
  float x1 = 0, x2 = 0, y1 = 0, y2 = 0;          // the last two input and output samples
};

}  // namespace engine
