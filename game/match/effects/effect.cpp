#include "game/match/effects/effect.h"

#include <cmath>
#include <map>

#include "engine/core/ignoring_case.h"
#include "game/common/data/game_optione.h"
#include "game/match/pooling/pooling_manager.h"

COMPONENT(Effect, Pooling, lasts, endless, sound)

// ---- creating

// Loaded sounds are kept across matches.
struct Effect::KnownSound {
  std::string path;
  Asset<Sound> sound;
  bool isLoaded = false;

  const Asset<Sound>& Get() {
    if (!std::exchange(isLoaded, true)) sound = AssetCache::Load<Sound>(path);
    return sound;
  }
  static auto& All() {
    static std::map<std::string, KnownSound, IgnoringCase> all;
    if (all.empty())
      for (const std::string& path : Content::List("Sound", Sound::endings))
        all.emplace(path.substr(path.rfind('/') + 1), KnownSound{path, nullptr});
    return all;
  }
};
Asset<Sound> Effect::SoundNamed(std::string_view name) {
  const auto found = KnownSound::All().find(name);
  return found == KnownSound::All().end() ? nullptr : found->second.Get();
}
Steps Effect::PreloadSounds() {
  constexpr float maxPreloaded = 1;  // seconds; longer sounds rarely overlap, and most are never heard in a match
  Steps steps;
  for (auto& [name, known] : KnownSound::All())
    if (!known.isLoaded && !name.ends_with("_music") && !known.path.starts_with("Sound/lobby/"))  // used by menus
      steps.push_back([&known = known] {
        if (known.Get() && known.sound->Length() <= maxPreloaded) Audio::Prepare(known.sound);
      });
  return steps;
}

Ref<Effect> Effect::Create(std::string_view effect, std::string_view sound, Object* at, float offset, SoundType type) {
  Ref<Effect> one = Create(effect, SoundNamed(sound), at, offset);
  if (one && type == SoundType::Radio) one->SetVolume(Game_Optione::Loudness(Game_Optione::RadioSundValue));
  return one;
}
Ref<Effect> Effect::Create(std::string_view effect, const Asset<Sound>& sound, Object* at, float offset) {
  Ref<Effect> one = at ? PoolingManager::Effect.Create(effect, at->Position()) : PoolingManager::Effect.Create(effect);
  if (!one) return one;
  one->target = at;
  one->Play(sound ? sound : one->defaultSound, offset);
  return one;
}
Ref<Effect> Effect::Show(std::string_view effect, glm::vec3 at, glm::vec3 forward, const Asset<Sound>& sound) {
  Ref<Effect> one = PoolingManager::Effect.Create(effect, at);
  if (!one) return one;
  one->object().SetForward(forward);
  one->Play(sound ? sound : one->defaultSound, 0);
  return one;
}
void Effect::EffectOff(std::string_view name) {
  for (const Ref<Effect>& one : PoolingManager::Effect.GetList(name)) {
    Object& all = one->object();
    one->Remove();
    all.SetActive(false);
  }
}

// ---- lifetime

void Effect::OnAwake() {
  hidesItself = true;
  if (sound) {
    defaultSound = sound->clip;
    defaultDistance = sound->maxDistance;
    isLinear = sound->linear;
  }
  object().Each<ParticleSystem>([this](ParticleSystem& p) {
    particles.emplace_back(&p);
    emitSeconds = std::max(emitSeconds, p.duration);
    fadeSeconds = std::max(fadeSeconds, p.lifetime * (1 + p.vary));
  });
}
void Effect::OnInit() {
  isPlaying = isFading = false;
  target = nullptr;
  if (!sound) return;
  sound->volume = sound->pitch = 1;
  sound->maxDistance = defaultDistance;
  sound->linear = isLinear;
}
void Effect::OnActive() {
  if (!isPlaying) Play(defaultSound, 0);  // taken directly from the pool, not through Create() or Show()
}
void Effect::Play(const Asset<Sound>& clip, float offset) {
  isPlaying = true;
  if (sound) {
    sound->clip = clip;
    sound->Seek(std::max(offset, 0.f));
    soundAt = Time::now - std::min(offset, 0.f);
    PlaySoundWhenDue();
  }
  float seconds = std::max(clip ? clip->Length() - offset : 0, emitSeconds);
  if (lasts > 0) seconds = lasts;
  endsAt = endless ? HUGE_VAL : Time::now + seconds;
}
void Effect::PlaySoundWhenDue() {
  if (Time::now < soundAt) return;
  soundAt = HUGE_VAL;
  sound->Play();
}
void Effect::OnUpdate() {
  if (target && target->IsShown()) object().SetPosition(target->Position());
  if (sound) PlaySoundWhenDue();
  if (Time::now < endsAt) return;
  if (isFading) object().SetActive(false);
  else Remove();
}
void Effect::OnRemove() {
  soundAt = HUGE_VAL;
  if (sound) sound->Stop();
  for (const Ref<ParticleSystem>& p : particles) p->Stop();
  isFading = true;
  endsAt = Time::now + fadeSeconds;
  if (particles.empty()) object().SetActive(false);
}

void Effect::SetVolume(float volume) {
  if (sound) sound->volume = volume;
}
void Effect::SetSpeed(float speed) {
  if (!sound || !sound->clip || speed <= 0) return;
  sound->pitch = speed;
  endsAt += (sound->clip->Length() - sound->At()) * (1 / speed - 1);
}
void Effect::SetDistance(float metres) {
  if (!sound) return;
  sound->maxDistance = metres;
  sound->linear = true;
}
