#include "speakers.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/platform/platform.h"

namespace engine {
namespace {
constexpr int ringSeconds = 2, ringBlocks = 4;  // ring buffer of long sounds; it is filled one block at a time
constexpr float airAbsorption = 7;              // how much faster high frequencies fade with distance than in real air
constexpr float headroom = .65f;                // max volume of a single sound, because there are many in a fight

// Returns the volumes of the left and the right speaker for a sound at this position (x right, y up, z ahead of the
// listener). It is loudest beside the listener, on that side only, and quietest behind them.
glm::vec2 Pan(glm::vec3 position) {
  constexpr float quarterTurn = 1.5707963f;
  constexpr float frontGain = .0957f;  // sounds ahead are this much louder, and those behind are quieter
  const float distance = glm::length(position);
  // 1 = at the height of the ears, 0 = straight above or below, where a sound has no side.
  const float horizontal = distance > 0 ? glm::length(glm::vec2(position.x, position.z)) / distance : 1;
  float angle = std::atan2(std::abs(position.x), position.z);            // 0 = ahead, half a turn = behind
  if (angle < quarterTurn) angle = std::min(angle * 1.5f, quarterTurn);  // finer distinction of directions in front
  const float average = .5f + horizontal * frontGain * std::cos(angle), difference = horizontal * .5f * std::sin(angle);
  const float nearSide = average + difference, farSide = std::max(0.f, average - difference);
  return position.x < 0 ? glm::vec2(nearSide, farSide) : glm::vec2(farSide, nearSide);
}
}  // namespace

Speakers& Speakers::Instance() {
  static Speakers* speakers = new Speakers;  // never destroyed: sources may end after static destruction
  return *speakers;
}
Speakers::Speakers() {
  playing.reserve(Mixer::maxVoices);
  SetVolume(1);
  std::atexit([] { Instance().Close(); });
  World::OnPhase(Phase::End, [this] { Step(); });
  Application::paused.Add(&World::Root(), [this](bool on) {
    isPaused = on;
    if (device) device->Pause(on);
  });
}

void Speakers::Open(Audio::Clock with) {
  Close();
  isOpen = true;
  clock = with;
  if (clock != Audio::Clock::Device) return;
  Platform::PrepareSound();
  opening = std::async(std::launch::async, [this] { return SoundDevice::Open(mixer); });  // takes as long as two frames
}
void Speakers::Close() {
  if (opening.valid()) opening.get();
  device = nullptr;
  nextAttemptAt.reset();
}
void Speakers::SetVolume(float to) { mixer.volume = to * headroom; }

// Handles lost and new devices. Without one, sounds continue unheard.
void Speakers::FollowDevice() {
  constexpr double pause = 2;  // seconds between attempts
  if (device && device->IsLost()) {
    Log::Line("The sound device was lost; looking for another one.");
    device = nullptr;
    nextAttemptAt = Time::realNow;
  }
  if (opening.valid() && opening.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
    device = opening.get();
    if (!device && !nextAttemptAt) {
      Log::Line("There is no sound device. The game is silent until one is found.");
      nextAttemptAt = Time::realNow + pause;
    }
    if (!device) return;
    nextAttemptAt.reset();
    mixer.SetRate(device->Rate());
    device->Pause(isPaused);
  } else if (!opening.valid() && nextAttemptAt && Time::realNow >= *nextAttemptAt) {
    nextAttemptAt = Time::realNow + pause;
    opening = std::async(std::launch::async, [this] { return SoundDevice::Open(mixer); });
  }
}
void Speakers::AdvanceGameTime() {
  const bool isFirstOpening = opening.valid() && !nextAttemptAt;  // sounds wait for it
  if (IsDevicePlaying() || isFirstOpening) return;
  unmixedSamples += Time::frame * mixer.Rate();
  const auto samples = int64_t(unmixedSamples);
  unmixedSamples -= double(samples);
  if (clock != Audio::Clock::Game) return mixer.Skip(samples);
  heard.resize(size_t(samples) * 2);
  mixer.Mix(heard);
}

void Speakers::Play(AudioSource& s) {
  if (!isOpen) Open(Audio::Clock::Device);
  s.sounding = s.clip;
  const Sound& sound = *s.sounding;
  const int64_t from = s.start < sound.Length() ? int64_t(s.start * float(sound.Rate())) : 0;
  s.start = 0;
  const Tone tone = ToneOf(s);
  if (int(playing.size()) == Mixer::maxVoices && !MakeRoomFor(tone, s.priority)) return s.sounding.reset();
  if (sound.IsLong()) {
    s.ring = std::make_shared<Samples>(Samples{{}, sound.Channels(), sound.Rate()});
    s.ring->all.resize(size_t(sound.Channels() * sound.Rate() * ringSeconds));
    s.voice = mixer.Play(s.ring, tone, from, sound.Count());
  } else {
    s.voice = mixer.Play(s.sounding->All(), tone, from);
  }
  if (s.voice) playing.push_back(&s);
}
// When all voices are in use, stops the least important one, unless the new one would be even less important.
bool Speakers::MakeRoomFor(const Tone& tone, int priority) {
  auto importance = [](const Tone& t, int priority) { return std::pair(priority, t.left + t.right); };
  auto importanceOf = [&](const AudioSource* s) { return importance(ToneOf(*s), s->priority); };
  const auto leastImportant = std::min_element(playing.begin(), playing.end(),
                                               [&](auto* a, auto* b) { return importanceOf(a) < importanceOf(b); });
  if (!(importanceOf(*leastImportant) < importance(tone, priority))) return false;
  Stop(**leastImportant);
  return true;
}
void Speakers::Stop(AudioSource& s) {
  s.voice->Stop();
  s.voice = nullptr;
  s.sounding = nullptr;
  s.ring = nullptr;
  s.start = 0;
  std::erase(playing, &s);
}
void Speakers::Say(std::shared_ptr<const Samples> speech) {
  if (!isOpen) Open(Audio::Clock::Device);
  const glm::vec2 volumes = Pan({}) * Audio::maxVolume;  // loud enough to be understood in a fight
  mixer.Play(std::move(speech), {volumes.x, volumes.y});
}

void Speakers::ReadAhead(AudioSource& s) {
  const Sound& sound = *s.sounding;
  const int64_t ringSize = s.ring->Length(), blockSize = ringSize / ringBlocks, channels = sound.Channels();
  const int64_t position = s.voice->At();
  for (;;) {
    const int64_t next = std::max<int64_t>(s.voice->readEnd, position);  // skips what has passed unheard
    const bool isFull = next + blockSize > position + ringSize - Voice::filterSize;
    if (next >= s.voice->End() || isFull) return;
    const int64_t inRing = next % ringSize, count = std::min(blockSize, ringSize - inRing);
    const std::span<int16_t> to(&s.ring->all[size_t(inRing * channels)], size_t(count * channels));
    const size_t read = sound.Read(next % sound.Count(), to);
    if (!read) return s.voice->Stop();  // a damaged file
    s.voice->readEnd = next + int64_t(read) / channels;
  }
}

void Speakers::PlaceListener() {
  if (listeners.empty()) return;
  const Object& o = listeners.back()->object();
  listenerPosition = o.Position();
  listenerRotation = o.Rotation();
}
Tone Speakers::ToneOf(const AudioSource& s) const {
  Tone tone{.speed = std::clamp(s.pitch, .1f, 10.f), .loop = s.loop};
  float volume = std::max(0.f, s.volume);
  glm::vec2 volumes = s.sounding->Channels() == 2 ? glm::vec2(1) : Pan({});  // left and right
  if (s.positional) {
    const glm::vec3 position = glm::inverse(listenerRotation) * (s.object().Position() - listenerPosition);
    const float nearest = std::max(s.minDistance, .01f), farthest = std::max(s.maxDistance, nearest + .01f),
                distance = std::clamp(glm::length(position), nearest, farthest);
    volume *= s.linear ? (farthest - distance) / (farthest - nearest) : nearest / distance;
    tone.bright = std::pow(.99426f, airAbsorption * (distance - nearest));
    volumes = Pan(position);
  }
  volumes *= std::min(volume, Audio::maxVolume);
  tone.left = volumes.x;
  tone.right = volumes.y;
  return tone;
}

void Speakers::Step() {
  if (!isOpen) return;
  FollowDevice();
  PlaceListener();
  for (AudioSource* s : playing) {
    s->voice->Set(ToneOf(*s));
    if (s->ring && (IsDevicePlaying() || clock == Audio::Clock::Game)) ReadAhead(*s);
  }
  AdvanceGameTime();
  mixer.FreeVoices();  // first: the device may end a voice at any moment, and none that a source still uses may be free
  for (size_t i = playing.size(); i-- > 0;)
    if (playing[i]->voice->IsOver()) Stop(*playing[i]);
}

}  // namespace engine
