#pragma once
#include "engine/core/type.h"
#include "sound.h"

namespace engine {

// Sounds run on the sound device's own clock. Without a device, or with another Clock, they run on game time: they
// progress and end all the same, but only Clock::Game mixes them.
struct Audio {
  enum class Clock { Device, Game, Silent };             // Silent: game time without mixing
  static constexpr float maxVolume = 4;                  // max volume, relative to the recording
  static void Open(Clock clock = Clock::Device);         // optional: otherwise the first sound opens it
  static void Prepare(const Asset<Sound>& sound);        // loads it now, to avoid a delay when it is first played
  static void SetVolume(float volume);                   // of everything; 1 = as recorded
  static void Say(std::string text, std::string voice);  // speaks as if over the radio, as soon as it is ready
  static std::vector<float> LastFrame();                 // Clock::Game only: the last frame, left and right interleaved
};

// The position from which sounds are heard. The one that was enabled last counts.
struct AudioListener : Component {
  void Enabled() override;
  void Disabled() override;
};

// Plays one sound at a time at its object's position. All fields may change meanwhile, but another clip only applies
// from the next Play on.
class AudioSource : public Component {
 public:
  Asset<Sound> clip;
  float volume = 1, pitch = 1;
  bool loop = false;
  bool autoplay = true;  // plays whenever the component becomes live
  bool positional = false;
  bool linear = false;  // fades evenly to 0 at `maxDistance`; otherwise halves with each doubling of the distance
  float minDistance = 1, maxDistance = 500;
  int priority = 0;  // with too many sounds, those of the lowest priority are dropped, the quietest first

  void Play();  // from the position set by Seek, or from the beginning
  void Stop();
  void Seek(float seconds);
  float At() const;  // seconds into the clip
  bool IsPlaying() const { return voice; }
  void Enabled() override;
  void Disabled() override;

 private:
  friend class Speakers;
  Voice* voice = nullptr;  // null while not playing
  float start = 0;
  Asset<Sound> sounding;
  std::shared_ptr<Samples> ring;  // of a long sound: ring buffer with the next seconds
};

}  // namespace engine
