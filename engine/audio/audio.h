#pragma once
#include "engine/core/type.h"
#include "sound.h"

namespace engine {

// Sounds run on the sound device's own time. Without one, or when the game runs on a clock of its own, they run on game
// time: they play, end and can be asked how far they are all the same, but nothing is made of them unless asked for.
struct Audio {
  enum class Clock { Device, Game, Silent };             // silent: game time, and nobody listens
  static constexpr float loudest = 4;                    // times as loud as it was made
  static void Open(Clock clock = Clock::Device);         // else the first sound opens it
  static void Prepare(const Asset<Sound>& sound);        // so that nobody waits when it is first heard
  static void SetVolume(float volume);                   // of everything; 1: as it was made
  static void Say(std::string text, std::string voice);  // as soon as it is ready, as if over the radio
  static std::vector<float> Heard();                     // on game time: left and right of the last frame, by turns
};

// Where sounds are heard from: the newest one that is shown.
struct AudioListener : Component {
  void Enabled() override;
  void Disabled() override;
};

// Plays one sound at a time from where its object is. All fields may change while it plays; another clip is heard from
// the next Play on.
class AudioSource : public Component {
 public:
  Asset<Sound> clip;
  float volume = 1, pitch = 1;
  bool loop = false, atOnce = true;  // at once: plays whenever it becomes live
  bool positional = false;
  bool linear = false;  // falls off evenly to nothing at the greatest distance, else by half with each doubling
  float nearest = 1, farthest = 500;
  int rank = 0;  // when too much sounds at once, the lowest is left out, and of these the faintest

  void Play();  // from where Seek went, else from the beginning
  void Stop();
  void Seek(float seconds);
  float At() const;  // seconds into the clip
  bool IsPlaying() const { return voice; }
  void Enabled() override;
  void Disabled() override;

 private:
  friend class Speakers;
  Voice* voice = nullptr;  // none: it doesn't play
  float start = 0;
  Asset<Sound> sounding;
  std::shared_ptr<Samples> ring;  // of a long one the next seconds, over and over
};

}  // namespace engine
