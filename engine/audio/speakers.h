#pragma once
#include <future>
#include <optional>

#include "audio.h"
#include "mixer.h"
#include "sound_device.h"

namespace engine {

// Passes the audio sources to the mixer and the mixer to the sound device. Only sources that play cost anything.
class Speakers {
 public:
  static Speakers& Instance();
  void Open(Audio::Clock clock);
  void SetVolume(float to);
  void Prepare(const Asset<Sound>& sound) {
    if (isOpen && !sound->IsLong()) sound->All();
  }
  void Play(AudioSource& s);
  void Stop(AudioSource& s);
  void Say(std::shared_ptr<const Samples> speech);

  std::vector<AudioListener*> listeners;
  std::vector<float> heard;

 private:
  Speakers();
  void Close();
  void Step();
  void FollowDevice();
  void AdvanceGameTime();
  bool IsDevicePlaying() const { return device && !isPaused; }  // otherwise sounds run on game time
  void PlaceListener();
  Tone ToneOf(const AudioSource& s) const;
  bool MakeRoomFor(const Tone& tone, int priority);
  static void ReadAhead(AudioSource& s);  // fills the ring buffer of a long sound

  Mixer mixer;
  std::unique_ptr<SoundDevice> device;                // null if there is none
  std::future<std::unique_ptr<SoundDevice>> opening;  // in the background
  std::optional<double> nextAttemptAt;                // real time of the next attempt after the device was lost
  Audio::Clock clock = Audio::Clock::Device;
  bool isOpen = false, isPaused = false;
  double unmixedSamples = 0;  // of game time
  glm::vec3 listenerPosition{0};
  glm::quat listenerRotation{1, 0, 0, 0};
  std::vector<AudioSource*> playing;
};

}  // namespace engine
