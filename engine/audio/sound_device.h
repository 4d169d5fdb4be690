#pragma once
#include <cstdint>
#include <memory>

namespace engine {
class Mixer;

// The system's speakers or headphones. Pulls its sound from a mixer, on a thread of its own.
class SoundDevice {
 public:
  // Takes a moment, so call it on a separate thread that ends afterwards. The device is paused; null if there is none.
  static std::unique_ptr<SoundDevice> Open(Mixer& mixer);
  ~SoundDevice();
  int Rate() const { return rate; }
  void Pause(bool on);
  bool IsLost() const;  // the sound server has ended, or a headset was unplugged

 private:
  SoundDevice(uint32_t id, int rate) : id(id), rate(rate) {}
  const uint32_t id;
  const int rate;
};

}  // namespace engine
