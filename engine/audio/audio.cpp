#include "audio.h"

#include <thread>

#include "engine/core/world.h"
#include "engine/platform/platform.h"
#include "speakers.h"

namespace engine {

void Audio::Open(Clock clock) { Speakers::It().Open(clock); }
void Audio::Prepare(const Asset<Sound>& sound) { Speakers::It().Prepare(sound); }
void Audio::SetVolume(float volume) {
  if (std::isfinite(volume)) Speakers::It().SetVolume(std::clamp(volume, 0.f, loudest));
}
std::vector<float> Audio::Heard() { return Speakers::It().heard; }
void Audio::Say(std::string text, std::string voice) {
  std::thread([text = std::move(text), voice = std::move(voice)] {
    World::Post([said = Platform::Speak(text, voice, 170)] { Speakers::It().Say(said); });
  }).detach();
}

void AudioListener::Enabled() { Speakers::It().listeners.push_back(this); }
void AudioListener::Disabled() { std::erase(Speakers::It().listeners, this); }

void AudioSource::Play() {
  const float from = start;
  Stop();
  start = from;
  if (clip && IsLive()) Speakers::It().Play(*this);
}
void AudioSource::Stop() {
  if (IsPlaying()) Speakers::It().Stop(*this);
}
void AudioSource::Seek(float seconds) {
  if (!clip || !(seconds >= 0)) return;
  start = std::min(seconds, clip->Length());
  if (music) Play();
  else if (voice) alSourcef(voice, AL_SEC_OFFSET, start);
}
float AudioSource::At() const { return voice ? Speakers::It().At(*this) : start; }
void AudioSource::Enabled() {
  if (atOnce) Play();
}
void AudioSource::Disabled() { Stop(); }

COMPONENT(AudioListener, Component)
COMPONENT(AudioSource, Component, clip, volume, pitch, loop, atOnce, positional, rank, linear, nearest, farthest)
}  // namespace engine
