#pragma once
#define AL_ALEXT_PROTOTYPES
#include <al.h>
#include <alc.h>
#include <alext.h>

#include <future>
#include <map>
#include <tuple>

#include "audio.h"

namespace engine {

// What plays, over OpenAL. Only sources that sound cost anything.
class Speakers {
 public:
  static Speakers& It();
  void Open(Audio::Clock clock);
  void Close();
  void SetVolume(float to);
  void Prepare(const Asset<Sound>& sound) {
    if (context && !sound->IsLong()) BufferOf(sound);
  }
  void Play(AudioSource& s);
  void Stop(AudioSource& s);
  float At(const AudioSource& s) const;
  void Say(const std::vector<float>& speech);
  void GoOnWithoutDevice();  // on game time, as if there were none

  float volume = 1;
  std::vector<AudioListener*> listeners;
  std::vector<float> heard;

 private:
  struct Buffer {
    std::weak_ptr<const void> sound;
    ALuint id;
  };
  using Opened = std::tuple<ALCdevice*, ALCcontext*, bool>;  // the latter: on game time
  Speakers();
  static Opened OpenDevice();  // none: there is none now
  static Opened OpenOnGameTime(int rate);
  static void Close(const Opened& opened);
  void Begin(const Opened& opened);
  void FinishOpening();
  bool IsLost() const;
  void GoOnWith(const Opened& next);
  void LookForAnother();
  ALuint Radio();
  bool MakeRoomFor(const AudioSource& s);
  std::pair<int, float> Weight(const AudioSource& s) const;  // rank, loudness
  ALuint BufferOf(const Asset<Sound>& sound);
  void Feed(AudioSource& s);  // reads on in its music
  void Step();
  void PlaceListener() const;
  static void Update(AudioSource& s);  // tells OpenAL what is new about it
  void Render();

  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  std::future<Opened> opening;  // while others work
  bool onGameTime = false, isSilent = false, isPaused = false;
  std::optional<double> looksAgainAt;  // since the device was lost
  ALuint radio = 0;                    // a filter of this device; 0: none yet
  int rate = 44100;                    // on game time
  double owed = 0;                     // samples of game time not rendered yet
  std::vector<AudioSource*> playing, over;
  std::vector<ALuint> saying;  // with buffers of their own
  std::map<const Sound*, Buffer> buffers;
  std::vector<int16_t> piece;  // of a long sound
};

}  // namespace engine
