/*
 * Forwards sound calls to the one Speakers instance, which holds the mixer and the list of playing
 * sources. A source is playing while it has a voice; without one, its stored start position
 * counts. Speech is made and filtered on a separate thread, then posted to the World, which passes
 * it on to Speakers.
 */
#include "audio.h"

#include <thread>

#include "engine/core/world.h"
#include "engine/platform/platform.h"
#include "speakers.h"

namespace engine {
namespace {
// Makes speech sound like over a radio, by reducing its low and high frequencies.
std::shared_ptr<const Samples> OverRadio(std::vector<float> speech) {
  constexpr float rate = Platform::speechRate, deep = .1f;
  HighShelf aboveDeep, bright;
  // A shelf reaches the square of its gain far above its frequency: here 10 * 10 = 100. The factor
  // deep * deep = .01 below brings those highs back to 1 and leaves the lows at a hundredth.
  aboveDeep.Set(250 / rate, 1 / deep);
  bright.Set(5000 / rate, .3f);
  aboveDeep.Process(speech);
  bright.Process(speech);
  auto samples = std::make_shared<Samples>(Samples{{}, 1, Platform::speechRate});
  for (float s : speech) samples->all.push_back(int16_t(std::lround(std::clamp(s * deep * deep, -1.f, 1.f) * 32767)));
  return samples;
}
}  // namespace

void Audio::Open(Clock clock) { Speakers::Instance().Open(clock); }
void Audio::Prepare(const Asset<Sound>& sound) { Speakers::Instance().Prepare(sound); }
void Audio::SetVolume(float volume) {
  // Infinity and NaN leave the volume as it was; clamp would let NaN through.
  if (std::isfinite(volume)) Speakers::Instance().SetVolume(std::clamp(volume, 0.f, maxVolume));
}
std::vector<float> Audio::LastFrame() { return Speakers::Instance().heard; }
void Audio::Say(std::string text, std::string voice) {
  std::thread([text = std::move(text), voice = std::move(voice)] {
    World::Post([said = OverRadio(Platform::Speak(text, voice, 170))] { Speakers::Instance().Say(said); });
  }).detach();
}

void AudioListener::Enabled() { Speakers::Instance().listeners.push_back(this); }
void AudioListener::Disabled() { std::erase(Speakers::Instance().listeners, this); }

void AudioSource::Play() {
  // Stopping a playing voice sets start to 0, so the position is saved first.
  const float from = start;
  Stop();
  start = from;
  if (clip && IsLive()) Speakers::Instance().Play(*this);
}
void AudioSource::Stop() {
  if (IsPlaying()) Speakers::Instance().Stop(*this);
}
void AudioSource::Seek(float seconds) {
  // Written as a negation so that NaN is refused too.
  if (!clip || !(seconds >= 0)) return;
  const float to = start = std::min(seconds, clip->Length());
  if (voice) Play();
  start = to;  // Play has reset it
}
float AudioSource::At() const { return voice ? voice->Seconds() : start; }
void AudioSource::Enabled() {
  if (autoplay) Play();
}
void AudioSource::Disabled() { Stop(); }

COMPONENT(AudioListener, Component)
COMPONENT(AudioSource, Component, clip, volume, pitch, loop, autoplay, positional, priority, linear, minDistance,
          maxDistance)
}  // namespace engine
