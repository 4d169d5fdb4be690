#include "mixer.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

namespace engine {
namespace {
constexpr float fadeShare = .25f;  // share of a volume change per block: most of it within 10 ms, to avoid clicks
constexpr float stopShare = .5f;   // the same for voices that stop
constexpr float recovery = .02f;   // share of the volume that returns per block after a peak
constexpr float maxPeak = .98f;    // peak of the output; the device's max is 1
constexpr float shelfFrequency = 5000;
constexpr std::array silence = {0.f, 0.f};
constexpr size_t maxSpeed = 16;  // max samples of a sound per output sample

// Resampling filter, a windowed sinc: a value between two samples is a weighted sum of the eight around it. The weights
// are calculated in advance for 256 positions between two samples (phases), and applied four at a time.
constexpr int filterSize = Voice::filterSize, samplesBefore = 3, phases = 256;
using Four = float __attribute__((vector_size(16)));
using Weights = std::array<std::array<Four, filterSize / 4>, phases>;
Weights ResamplingWeights() {
  Weights all;
  for (int phase = 0; phase < phases; ++phase) {
    auto& weights = all[size_t(phase)];
    float sum = 0;
    for (int i = 0; i < filterSize; ++i) {
      const float x = 3.14159265f * (float(i - samplesBefore) - float(phase) / phases);
      const float sinc = x == 0 ? 1 : std::sin(x) / x;
      const float rootOfWindow = std::cos(x / filterSize);  // a Hann window
      sum += weights[size_t(i / 4)][i % 4] = sinc * rootOfWindow * rootOfWindow;
    }
    for (Four& four : weights) four /= sum;
  }
  return all;
}
const Weights weightsByPhase = ResamplingWeights();

// Reads one channel of a sound, which repeats. Silent before its beginning and after its end.
void ReadChannel(const Samples& sound, size_t side, int64_t from, int64_t end, std::span<float> to) {
  const auto step = size_t(sound.channels);
  for (size_t i = 0; i < to.size();) {
    const int64_t at = from + int64_t(i), place = at % sound.Length();
    if (at < 0 || at >= end) {
      to[i++] = 0;
      continue;
    }
    const int16_t* sample = &sound.all[size_t(place) * step + side];
    const auto count = std::min(to.size() - i, size_t(std::min(sound.Length() - place, end - at)));
    for (float& value : to.subspan(i, count)) {
      value = float(*sample) / 32768;
      sample += step;
    }
    i += count;
  }
}
// Resamples a sound from an offset on at a speed, both in fractions of a sample (Voice::unit).
void Resample(std::span<const float> sound, uint32_t offset, uint32_t speed, std::span<float> heard) {
  if (offset == 0 && speed == Voice::unit) {
    std::copy_n(sound.begin() + samplesBefore, heard.size(), heard.begin());
    return;
  }
  for (float& sample : heard) {
    const uint32_t whole = offset / Voice::unit, fraction = offset % Voice::unit;
    const auto& weights = weightsByPhase[fraction / (Voice::unit / phases)];
    Four first, second;
    std::memcpy(&first, &sound[whole], sizeof first);
    std::memcpy(&second, &sound[whole + 4], sizeof second);
    const Four sum = first * weights[0] + second * weights[1];
    sample = sum[0] + sum[1] + (sum[2] + sum[3]);
    offset += speed;
  }
}
// Returns the volume at the end of a block. `share` is the part of the change that happens within it.
float FadedVolume(float from, float wanted, float share) {
  const float to = from + (wanted - from) * share;
  return std::abs(wanted - to) < .001f ? wanted : to;
}
void AddWithFade(std::span<const float> sound, float from, float to, std::span<float> sum) {
  const int count = int(sound.size());
  for (int i = 0; i < count; ++i) sum[size_t(i)] += sound[size_t(i)] * (from + (to - from) * float(i) / float(count));
}
}  // namespace

void Voice::Set(const Tone& tone) {
  left = tone.left;
  right = tone.right;
  bright = tone.bright;
  speed = tone.speed;
  if (tone.loop) end = forever;
  else if (end == forever) end = (At() / length + 1) * length;
}

Voice* Mixer::Play(std::shared_ptr<const Samples> samples, const Tone& tone, int64_t from, int64_t length) {
  const auto v = std::find_if(voices.begin(), voices.end(), [](const Voice& v) { return !v.samples; });
  if (v == voices.end() || !samples->Length()) return nullptr;
  v->readEnd = length ? from : Voice::forever;
  v->length = length ? length : samples->Length();
  v->samples = std::move(samples);
  v->at = from * Voice::unit;
  v->end = Voice::forever;
  v->Set(tone);
  v->isStopping = false;
  v->loudness = from ? silence : std::array{tone.left * volume, tone.right * volume};
  v->highShelves = {};
  v->shelfGain = 1;
  v->isPlaying = true;  // from here on, the mixing thread uses it as well
  return &*v;
}
void Mixer::FreeVoices() {
  for (Voice& v : voices)
    if (v.samples && v.IsOver()) v.samples = nullptr;
}

int64_t Mixer::StepOf(const Voice& v) const {
  return int64_t(std::clamp(v.speed * float(v.samples->rate) / float(rate), .01f, float(maxSpeed)) * Voice::unit);
}
void Mixer::Skip(int64_t samples) {
  for (Voice& v : voices) {
    if (!v.isPlaying) continue;
    v.at += samples * StepOf(v);
    if (v.isStopping || v.At() >= v.end) v.isPlaying = false;
  }
}

void Mixer::Add(Voice& v) {
  const Samples& sound = *v.samples;
  const int64_t step = StepOf(v), at = v.at, end = v.end;
  const int64_t first = at / Voice::unit;  // sample at the playback position
  const auto offset = uint32_t(at % Voice::unit);
  const auto sampleCount = size_t(offset + (blockSize - 1) * step) / Voice::unit + filterSize;
  const bool isStopping = v.isStopping;
  // The game was held up, so the next samples of a long sound haven't been read yet.
  if (first + int64_t(sampleCount) > v.readEnd && v.readEnd < end) {
    v.loudness = silence;
    if (isStopping) v.isPlaying = false;
    return;
  }
  if (const float bright = v.bright; bright != v.shelfGain) {
    for (HighShelf& shelf : v.highShelves) shelf.Set(shelfFrequency / float(rate), bright);
    v.shelfGain = bright;
  }

  const std::array wanted = isStopping ? silence : std::array{v.left * volume, v.right * volume};
  const bool isHeard = v.loudness != silence || wanted != silence;
  std::array<float, blockSize * maxSpeed + filterSize> channel;
  std::array<float, blockSize> heard;
  for (size_t side = 0; side < 2 && isHeard; ++side) {
    if (side == 0 || sound.channels == 2) {
      ReadChannel(sound, side, first - samplesBefore, end, std::span(channel).first(sampleCount));
      Resample(channel, offset, uint32_t(step), heard);
      v.highShelves[side].Process(heard);
    }
    const float to = FadedVolume(v.loudness[side], wanted[side], isStopping ? stopShare : fadeShare);
    AddWithFade(heard, std::exchange(v.loudness[side], to), to, next[side]);
  }
  v.at = at + int64_t(blockSize) * step;
  if (v.At() >= end || (isStopping && v.loudness == silence)) v.isPlaying = false;
}

// Mixes one block ahead, and limits the peaks of the one before (a look-ahead limiter).
void Mixer::MixBlock() {
  const Block current = std::exchange(next, {});
  for (Voice& v : voices)
    if (v.isPlaying) Add(v);
  float peak = maxPeak;
  for (const auto& side : next)
    for (float sample : side) peak = std::max(peak, std::abs(sample));
  const float limit = std::exchange(nextLimit, maxPeak / peak);
  const float loudnessBefore = loudness, recovered = loudness + (1 - loudness) * recovery;
  loudness = std::min({recovered, limit, nextLimit});
  heard = {};
  for (size_t side = 0; side < 2; ++side) AddWithFade(current[side], loudnessBefore, loudness, heard[side]);
  playedCount = 0;
}
void Mixer::Mix(std::span<float> to) {
  for (size_t i = 0; i + 1 < to.size(); i += 2, ++playedCount) {
    if (playedCount == blockSize) MixBlock();
    to[i] = heard[0][playedCount];
    to[i + 1] = heard[1][playedCount];
  }
}

}  // namespace engine
