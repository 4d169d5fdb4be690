#pragma once
#include <array>
#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "shelf.h"

namespace engine {

// What can be heard: one number after the other, or one for the left and one for the right by turns.
struct Samples {
  std::vector<int16_t> all;
  int channels = 1, rate = 44100;
  int64_t Length() const { return int64_t(all.size()) / channels; }  // samples on each side, as all lengths here
};

// How a voice is heard.
struct Tone {
  float left = 1, right = 1;  // times as loud as it was made
  float bright = 1;           // so much is left of what is as high as 5000 Hz, less of what is higher
  float speed = 1;
  bool loop = false;
};

// One sound that plays. The game says how, another thread mixes; neither ever waits for the other.
class Voice {
 public:
  void Set(const Tone& tone);  // glides there
  void Stop() { isStopping = true; }
  bool IsOver() const { return !isPlaying; }
  float Seconds() const { return float(At() % length) / float(samples->rate); }  // into the sound

  // Of a long sound only the next seconds lie in the samples, a ring. Places go on through all rounds of a loop.
  std::atomic<int64_t> known = forever;  // so far they are there
  int64_t At() const { return at / one; }
  int64_t End() const { return end; }
  static constexpr int around = 8;  // so many stay there beside the one that is played

  static constexpr uint32_t one = 1 << 16;  // parts of a sample, for places between two

 private:
  friend class Mixer;
  static constexpr int64_t forever = int64_t(1) << 46;

  std::shared_ptr<const Samples> samples;  // none: nobody uses this voice
  int64_t length = 0;                      // of the whole sound
  std::atomic<bool> isPlaying = false, isStopping = false;
  std::atomic<float> left, right, bright, speed;
  std::atomic<int64_t> at, end;  // the former in parts of a sample

  // What only the mixing thread knows.
  std::array<float, 2> loudness;
  std::array<Shelf, 2> haze;
  float hazeFor;  // this brightness
};

// Makes one sound of many, and keeps it from becoming too loud.
class Mixer {
 public:
  static constexpr int most = 256;  // voices at once
  std::atomic<float> volume = 1;    // of everything

  int Rate() const { return rate; }
  void SetRate(int to) { rate = to; }  // while nobody mixes

  // None: there are too many. With a length it is a long sound, of which nothing is known yet.
  Voice* Play(std::shared_ptr<const Samples> samples, const Tone& tone, int64_t from = 0, int64_t length = 0);
  void Tidy();  // other sounds may have the voices that are over

  void Mix(std::span<float> to);  // left and right by turns
  void Skip(int64_t samples);     // as long as nobody listens

 private:
  static constexpr size_t piece = 128;  // samples that are mixed at once
  using Piece = std::array<std::array<float, piece>, 2>;
  int64_t StepOf(const Voice& v) const;
  void Add(Voice& v);
  void MixPiece();

  int rate = 44100;
  std::array<Voice, most + 64> voices;  // some of them only fade out
  // A piece is heard only when the next one is mixed, too: all becomes softer before that would be too loud.
  Piece heard{}, next{};
  float loudness = 1, nextMayBe = 1;  // now; all through the next
  size_t given = piece;               // of what is heard
};

}  // namespace engine
