#pragma once
#include "engine/audio/audio.h"
#include "engine/core/steps.h"
#include "engine/render/scene/effects.h"
#include "game/match/pooling/pooling.h"

// Particles, a sound, or both. Returns to its pool by itself once everything has faded out.
struct Effect : Pooling {
  ENUM_IN(SoundType, int, Normal, Radio)  // Radio: at the radio volume that the player has chosen

  // Follows `at`. Null if there is no such template. An unknown sound is replaced by the template's own, if any.
  // `offset` is where the sound starts, in seconds; a negative one delays it instead.
  static Ref<Effect> Create(std::string_view effect, std::string_view sound, Object* at = nullptr, float offset = 0,
                            SoundType = SoundType::Normal);
  static Ref<Effect> Create(std::string_view effect, const Asset<Sound>& sound, Object* at = nullptr, float offset = 0);
  static Ref<Effect> Show(std::string_view effect, glm::vec3 at, glm::vec3 forward,
                          const Asset<Sound>& sound = nullptr);
  static void EffectOff(std::string_view name);  // stops all running effects of this name at once
  static Asset<Sound> SoundNamed(std::string_view name);
  static Steps PreloadSounds();  // preloads sounds, so that no shot has to wait for them

  void SetVolume(float);
  void SetSpeed(float);
  void SetDistance(float);  // metres; inaudible beyond

  // Set by the template.
  float lasts = 0;       // max seconds; 0 = until its sound and particles end
  bool endless = false;  // runs until it is removed
  OptionalRef<AudioSource> sound;

  void OnAwake() override;
  void OnInit() override;
  void OnActive() override;
  void OnUpdate() override;
  void OnRemove() override;

 private:
  struct KnownSound;
  void Play(const Asset<Sound>& clip, float offset);
  void PlaySoundWhenDue();

  std::vector<Ref<ParticleSystem>> particles;
  float emitSeconds = 0, fadeSeconds = 0;  // seconds: how long new particles appear, and how long the last ones live
  Asset<Sound> defaultSound;
  float defaultDistance = 0;  // audible distance in metres, from the template
  bool isLinear = false;
  Ref<Object> target;
  double soundAt = 0, endsAt = 0;
  bool isPlaying = false, isFading = false;
};
