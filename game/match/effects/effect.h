#pragma once
#include "engine/audio/audio.h"
#include "engine/core/steps.h"
#include "engine/render/scene/effects.h"
#include "game/match/pooling/pooling.h"

// Particles, a sound, or both, for a moment. It goes back to its pool by itself when all of it has died out.
struct Effect : Pooling {
  ENUM_IN(SoundType, int, Normal, Radio)  // a radio is as loud as the player has chosen

  // At a place that may move; none when there is no such template. Without a known sound it has its own, if any.
  static Ref<Effect> Create(std::string_view effect, std::string_view sound, Object* at = nullptr, float offset = 0,
                            SoundType = SoundType::Normal);
  static Ref<Effect> Create(std::string_view effect, const Asset<Sound>& sound, Object* at = nullptr, float offset = 0);
  static Ref<Effect> Show(std::string_view effect, glm::vec3 at, glm::vec3 forward,
                          const Asset<Sound>& sound = nullptr);
  static void EffectOff(std::string_view name);  // all that run
  static Asset<Sound> SoundNamed(std::string_view name);
  static Steps ReadSounds();  // before somebody has to wait for a shot's

  void SetVolume(float);
  void SetSpeed(float);
  void SetDistance(float);  // beyond it nothing is heard

  // Of the template.
  float lasts = 0;       // seconds at most; 0: as long as its sound and its particles
  bool endless = false;  // until somebody ends it
  Maybe<AudioSource> sound;

  void OnAwake() override;
  void OnInit() override;
  void OnActive() override;
  void OnUpdate() override;
  void OnRemove() override;

 private:
  struct KnownSound;
  void Play(const Asset<Sound>& clip, float offset);

  std::vector<Ref<ParticleSystem>> particles;
  float emitting = 0, fading = 0;  // seconds: new particles are made, the last ones live
  Asset<Sound> own;
  float usualReach = 0;  // metres, as in the template
  bool evenly = false;
  Ref<Object> follows;
  double until = 0;
  bool plays = false, fades = false;
};
