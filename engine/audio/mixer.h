#pragma once
#include <array>
#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "high_shelf.h"

namespace engine {

// A piece of sound, mono or interleaved stereo.
struct Samples {
  std::vector<int16_t> all;
  int channels = 1, rate = 44100;
  int64_t Length() const { return int64_t(all.size()) / channels; }  // samples per channel, like all lengths here
};

// Playback parameters of a voice.
struct Tone {
  float left = 1, right = 1;  // volume of each side, relative to the recording
  float bright = 1;           // what remains at 5000 Hz; less above
  float speed = 1;
  bool loop = false;
};

// A sound that is being played. The game controls it while another thread mixes it; neither ever waits for the other.
class Voice {
 public:
  void Set(const Tone& tone);  // fades to the new values
  void Stop() { isStopping = true; }
  bool IsOver() const { return !isPlaying; }
  float Seconds() const { return float(At() % length) / float(samples->rate); }  // position in the sound

  // For a long sound, the samples are a ring buffer with the next seconds. Positions keep growing when a loop repeats.
  std::atomic<int64_t> readEnd = forever;  // position up to which the samples have been read
  int64_t At() const { return at / unit; }
  int64_t End() const { return end; }
  static constexpr int filterSize = 8;  // number of samples that resampling needs around a position

  static constexpr uint32_t unit = 1 << 16;  // a whole sample, for positions between two

 private:
  friend class Mixer;
  static constexpr int64_t forever = int64_t(1) << 46;

  std::shared_ptr<const Samples> samples;  // null = the voice is free
  int64_t length = 0;                      // of the whole sound
  std::atomic<bool> isPlaying = false, isStopping = false;
  std::atomic<float> left, right, bright, speed;
  std::atomic<int64_t> at, end;  // `at` in fractions of a sample, see `unit`

  // Only used by the mixing thread.
  std::array<float, 2> loudness;
  std::array<HighShelf, 2> highShelves;  // left and right
  float shelfGain;                       // the value of `bright` that the filters are set to
};

// Mixes all voices into one signal and limits its peaks.
class Mixer {
 public:
  static constexpr int maxVoices = 256;  // at once
  std::atomic<float> volume = 1;         // of everything

  int Rate() const { return rate; }
  void SetRate(int to) { rate = to; }  // only while nothing is being mixed

  // Returns null if too many voices are in use. With a length, it is a long sound of which nothing has been read yet.
  Voice* Play(std::shared_ptr<const Samples> samples, const Tone& tone, int64_t from = 0, int64_t length = 0);
  void FreeVoices();  // those that have ended

  void Mix(std::span<float> to);  // left and right interleaved
  void Skip(int64_t samples);     // advances without mixing

 private:
  static constexpr size_t blockSize = 128;  // samples that are mixed at once
  using Block = std::array<std::array<float, blockSize>, 2>;
  int64_t StepOf(const Voice& v) const;
  void Add(Voice& v);
  void MixBlock();

  int rate = 44100;
  std::array<Voice, maxVoices + 64> voices;  // some may only be fading out
  // A block is only played once the next one has been mixed, so that the volume drops before a peak.
  Block heard{}, next{};
  float loudness = 1, nextLimit = 1;  // current volume, and the limit for the next block
  size_t playedCount = blockSize;     // number of samples of `heard` already played
};

}  // namespace engine
