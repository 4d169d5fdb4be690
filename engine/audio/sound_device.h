#pragma once
#include <cstdint>
#include <memory>

namespace engine {
class Mixer;

// The system's speakers or headphones, which take from a mixer what they play, on a thread of their own.
class SoundDevice {
 public:
  // Takes a moment, so a thread of its own calls it, which ends then. The device is paused; none: there is none now.
  static std::unique_ptr<SoundDevice> Open(Mixer& mixer);
  ~SoundDevice();
  int Rate() const { return rate; }
  void Pause(bool on);
  bool IsLost() const;  // the system's sound server has ended, or a headset was pulled out

 private:
  SoundDevice(uint32_t id, int rate) : id(id), rate(rate) {}
  const uint32_t id;
  const int rate;
};

}  // namespace engine
