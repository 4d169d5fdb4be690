#include "speakers.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/platform/platform.h"

namespace engine {
namespace {
constexpr int ahead = 4;       // so many pieces of music wait to be heard, each for half a second
constexpr float haze = 7;      // times as much of what is bright as real air swallows on its way
constexpr float share = .65f;  // of all there is, for one sound at its loudest: in a fight there are many

ALuint MakeBuffer(const Sound& sound, const std::vector<int16_t>& samples) {
  ALuint buffer = 0;
  alGenBuffers(1, &buffer);
  alBufferData(buffer, sound.Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
               ALsizei(samples.size() * 2), sound.Rate());
  return buffer;
}
// The pieces of music that are over; of one that was stopped, all.
void DropHeard(ALuint source) {
  ALint count = 0;
  for (alGetSourcei(source, AL_BUFFERS_PROCESSED, &count); count > 0; --count) {
    ALuint buffer = 0;
    alSourceUnqueueBuffers(source, 1, &buffer);
    alDeleteBuffers(1, &buffer);
  }
}

// OpenAL looks along -z.
void Set(ALuint source, ALenum what, glm::vec3 v) { alSource3f(source, what, v.x, v.y, -v.z); }
}  // namespace

Speakers& Speakers::It() {
  static Speakers* speakers = new Speakers;  // sources may end after the last static object has gone
  return *speakers;
}
Speakers::Speakers() {
  playing.reserve(256);  // all the voices that there are
  std::atexit([] { It().Close(); });
  World::OnPhase(Phase::End, [this] { Step(); });
  Application::paused.Add(&World::Root(), [this](bool on) {
    isPaused = on;
    if (!onGameTime && device) on ? alcDevicePauseSOFT(device) : alcDeviceResumeSOFT(device);
  });
}

void Speakers::Open(Audio::Clock clock) {
  if (device || opening.valid()) return;
  Platform::PrepareSound();
  isSilent = clock == Audio::Clock::Silent;
  if (isSilent) rate = 8000;  // sounds must end: mixing them well would cost much
  if (clock != Audio::Clock::Device) return Begin(OpenOnGameTime(rate));
  // Others work meanwhile: that takes as long as two frames.
  opening = std::async(std::launch::async, [rate = rate] {
    const Opened opened = OpenDevice();
    return std::get<ALCdevice*>(opened) ? opened : OpenOnGameTime(rate);
  });
}
Speakers::Opened Speakers::OpenDevice() {
  const ALCint attributes[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};  // a device knows its own format
  ALCdevice* device = alcOpenDevice(nullptr);
  return {device, device ? alcCreateContext(device, attributes) : nullptr, false};
}
Speakers::Opened Speakers::OpenOnGameTime(int rate) {
  const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                               ALC_FLOAT_SOFT,           ALC_FREQUENCY,   rate,
                               ALC_OUTPUT_LIMITER_SOFT,  ALC_TRUE,        0};
  ALCdevice* device = alcLoopbackOpenDeviceSOFT(nullptr);
  return {device, alcCreateContext(device, attributes), true};
}
void Speakers::Begin(const Opened& opened) {
  std::tie(device, context, onGameTime) = opened;
  if (!context || !alcMakeContextCurrent(context)) return Log::Line("no sound: OpenAL gives no context");
  alEnable(AL_SOURCE_DISTANCE_MODEL);
  SetVolume(volume);
  if (isPaused && !onGameTime) alcDevicePauseSOFT(device);
}
void Speakers::FinishOpening() {
  Open(Audio::Clock::Device);
  if (!device && opening.valid()) Begin(opening.get());
}
void Speakers::Close(const Opened& opened) {
  const auto& [device, context, unused] = opened;
  if (context) alcDestroyContext(context);
  if (device) alcCloseDevice(device);
}
void Speakers::Close() {
  if (opening.valid()) Close(opening.get());
  alcMakeContextCurrent(nullptr);
  Close({std::exchange(device, nullptr), std::exchange(context, nullptr), onGameTime});
}

// ---- another device

// The system's sound server has ended, or a headset was pulled out.
bool Speakers::IsLost() const {
  ALCint isThere = 1;
  if (!onGameTime) alcGetIntegerv(device, ALC_CONNECTED, 1, &isThere);
  return !isThere;
}
// Music and whatever is heard for ever goes on there. All else is over in a moment.
void Speakers::GoOnWith(const Opened& next) {
  std::vector<std::pair<AudioSource*, float>> unfinished;
  for (AudioSource* s : std::vector(playing)) {
    if (s->loop || s->music) unfinished.emplace_back(s, At(*s));
    Stop(*s);
  }
  alcMakeContextCurrent(nullptr);
  Close({device, context, onGameTime});
  buffers.clear();  // and what else belonged to that device
  saying.clear();
  radio = 0;
  Begin(next);
  for (auto& [source, at] : unfinished) {
    source->Seek(at);
    Play(*source);
  }
}
void Speakers::GoOnWithoutDevice() { GoOnWith(OpenOnGameTime(rate)); }
void Speakers::LookForAnother() {
  constexpr double pause = 2;  // seconds
  if (!looksAgainAt || Time::realNow < *looksAgainAt) return;
  looksAgainAt = Time::realNow + pause;
  if (!opening.valid()) {
    opening = std::async(std::launch::async, OpenDevice);
  } else if (opening.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
    const Opened found = opening.get();
    if (!std::get<ALCdevice*>(found)) return;
    looksAgainAt.reset();
    GoOnWith(found);
  }
}
void Speakers::SetVolume(float to) {
  volume = to;
  if (context) alListenerf(AL_GAIN, to * share);
}

ALuint Speakers::BufferOf(const Asset<Sound>& sound) {
  std::erase_if(buffers, [](auto& b) {
    if (b.second.sound.expired()) alDeleteBuffers(1, &b.second.id);
    return b.second.sound.expired();
  });
  if (auto i = buffers.find(sound.get()); i != buffers.end()) return i->second.id;
  const ALuint id = MakeBuffer(*sound, sound->Samples());
  buffers[sound.get()] = {sound, id};
  return id;
}

void Speakers::Play(AudioSource& s) {
  FinishOpening();
  if (!context) return;
  playing.push_back(&s);
  const ALuint buffer = s.clip->IsLong() ? 0 : BufferOf(s.clip);
  auto takeVoice = [&s] {
    alGetError();
    alGenSources(1, &s.voice);
    return alGetError() == AL_NO_ERROR;
  };
  if (!takeVoice() && !(MakeRoomFor(s) && takeVoice())) {
    s.voice = 0;
    std::erase(playing, &s);
    return;
  }
  const bool isLater = s.start > 0 && s.start < s.clip->Length();
  if (buffer) {
    alSourcei(s.voice, AL_BUFFER, ALint(buffer));
  } else {
    s.music = s.clip;
    s.next = isLater ? int64_t(s.start * float(s.music->Rate())) : 0;
    Feed(s);
  }
  Update(s);
  if (isLater && buffer) alSourcef(s.voice, AL_SEC_OFFSET, s.start);
  s.start = 0;
  alSourcePlay(s.voice);
}
std::pair<int, float> Speakers::Weight(const AudioSource& s) const {
  if (!s.positional || listeners.empty()) return {s.rank, s.volume};
  const float distance = glm::distance(s.object().Position(), listeners.back()->object().Position());
  return {s.rank, s.volume * s.nearest / std::max(distance, s.nearest)};
}
// All 256 voices are in use: the least of them ends, unless the new one were less.
bool Speakers::MakeRoomFor(const AudioSource& s) {
  AudioSource* least = nullptr;
  for (AudioSource* p : playing)
    if (p->voice && p != &s && (!least || Weight(*p) < Weight(*least))) least = p;
  if (!least || !(Weight(*least) < Weight(s))) return false;
  Stop(*least);
  return true;
}
void Speakers::Stop(AudioSource& s) {
  if (s.music) {
    alSourceStop(s.voice);
    DropHeard(s.voice);
    s.music = nullptr;
  }
  if (s.voice) alDeleteSources(1, &s.voice);
  s.voice = 0;
  s.lastTold.reset();
  s.start = 0;
  std::erase(playing, &s);
}

// ---- music

void Speakers::Feed(AudioSource& s) {
  DropHeard(s.voice);
  const Sound& music = *s.music;
  const auto sides = size_t(music.Channels());
  auto read = [&](int64_t from) {
    piece.resize(size_t(music.Rate()) / 2 * sides);
    music.Read(s.next = from, piece);
    s.next += int64_t(piece.size() / sides);
    return !piece.empty();
  };
  ALint waiting = 0, state = 0;
  alGetSourcei(s.voice, AL_BUFFERS_QUEUED, &waiting);
  for (; waiting < ahead && (read(s.next) || (s.loop && read(0))); ++waiting) {
    const ALuint buffer = MakeBuffer(music, piece);
    alSourceQueueBuffers(s.voice, 1, &buffer);
  }
  alGetSourcei(s.voice, AL_SOURCE_STATE, &state);
  if (waiting && state == AL_STOPPED) alSourcePlay(s.voice);  // a frame was longer than all that waited
}
float Speakers::At(const AudioSource& s) const {
  float at = 0;
  alGetSourcef(s.voice, AL_SEC_OFFSET, &at);
  if (!s.music) return at;
  ALint waiting = 0;
  alGetSourcei(s.voice, AL_BUFFERS_QUEUED, &waiting);
  at += float(s.next) / float(s.music->Rate()) - float(waiting) * .5f;
  return at < 0 ? at + s.music->Length() : at;
}

// Neither the deep nor the bright part of a voice comes over a radio.
ALuint Speakers::Radio() {
  if (radio) return radio;
  alGenFilters(1, &radio);
  alFilteri(radio, AL_FILTER_TYPE, AL_FILTER_BANDPASS);
  alFilterf(radio, AL_BANDPASS_GAIN, 1);
  alFilterf(radio, AL_BANDPASS_GAINLF, .1f);
  alFilterf(radio, AL_BANDPASS_GAINHF, .3f);
  return radio;
}
void Speakers::Say(const std::vector<float>& speech) {
  FinishOpening();
  if (!context || speech.empty()) return;
  std::vector<int16_t> samples(speech.size());
  std::transform(speech.begin(), speech.end(), samples.begin(),
                 [](float s) { return int16_t(std::lround(s * 32767)); });
  ALuint source = 0, buffer = 0;
  alGenSources(1, &source);
  alGenBuffers(1, &buffer);
  alBufferData(buffer, AL_FORMAT_MONO16, samples.data(), ALsizei(samples.size() * 2), Platform::speechRate);
  alSourcei(source, AL_BUFFER, ALint(buffer));
  alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcei(source, AL_DIRECT_FILTER, ALint(Radio()));
  alSourcef(source, AL_MAX_GAIN, Audio::loudest);
  alSourcef(source, AL_GAIN, Audio::loudest);  // to be understood in a fight
  alSourcePlay(source);
  saying.push_back(source);
}

void Speakers::Update(AudioSource& s) {
  const AudioSource::Sounding now{
      s.volume, s.pitch,      s.nearest, s.farthest,
      s.loop,   s.positional, s.linear,  s.positional ? s.object().Position() : glm::vec3(0)};
  if (s.lastTold == now) return;  // most sounds stand still
  s.lastTold = now;
  alSourcef(s.voice, AL_MAX_GAIN, Audio::loudest);
  alSourcef(s.voice, AL_GAIN, std::max(0.f, s.volume));
  alSourcef(s.voice, AL_PITCH, std::clamp(s.pitch, .1f, 10.f));
  alSourcei(s.voice, AL_LOOPING, s.loop && !s.music);
  alSourcei(s.voice, AL_SOURCE_RELATIVE, !s.positional);
  Set(s.voice, AL_POSITION, now.at);
  alSourcei(s.voice, AL_DISTANCE_MODEL,
            !s.positional ? AL_NONE
            : s.linear    ? AL_LINEAR_DISTANCE_CLAMPED
                          : AL_INVERSE_DISTANCE_CLAMPED);
  alSourcef(s.voice, AL_AIR_ABSORPTION_FACTOR, haze);
  alSourcef(s.voice, AL_REFERENCE_DISTANCE, s.nearest);
  alSourcef(s.voice, AL_MAX_DISTANCE, std::max(s.farthest, s.nearest + .01f));
}

void Speakers::PlaceListener() const {
  if (listeners.empty()) return;
  const Object& o = listeners.back()->object();
  const glm::vec3 at = o.Position(), forward = o.Forward(), up = o.Up();
  alListener3f(AL_POSITION, at.x, at.y, -at.z);
  const float turn[] = {forward.x, forward.y, -forward.z, up.x, up.y, -up.z};
  alListenerfv(AL_ORIENTATION, turn);
}

void Speakers::Step() {
  if (!context) return;
  LookForAnother();
  alcSuspendContext(context);  // all these changes at once, or each would cost as much
  PlaceListener();
  for (AudioSource* s : playing) Update(*s);
  alcProcessContext(context);
  for (AudioSource* s : playing)
    if (s->music) Feed(*s);
  if (onGameTime) Render();
  auto ended = [](ALuint source) {
    ALint state = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state != AL_PLAYING;
  };
  over = playing;
  std::erase_if(over, [&](AudioSource* s) { return !ended(s->voice); });
  if (IsLost()) {  // which stops them, too
    Log::Line("The sound device is gone; the next one is looked for.");
    looksAgainAt = 0;
    return GoOnWithoutDevice();
  }
  for (AudioSource* s : over) Stop(*s);
  std::erase_if(saying, [&](ALuint source) {
    if (!ended(source)) return false;
    ALint buffer = 0;
    alGetSourcei(source, AL_BUFFER, &buffer);
    alDeleteSources(1, &source);
    const ALuint id = ALuint(buffer);
    alDeleteBuffers(1, &id);
    return true;
  });
}
void Speakers::Render() {
  owed += Time::frame * rate;
  if (isSilent && owed < rate / 10.) return;  // a tenth of a second late: nobody hears it
  const auto count = size_t(owed);
  owed -= double(count);
  heard.resize(count * 2);
  if (count) alcRenderSamplesSOFT(device, heard.data(), ALCsizei(count));
}
}  // namespace engine
