#pragma once
#include "game/scenes/pooling.h"

// Particles, a sound, or both, from the pool.
struct Effect : Pooling {
  ENUM_IN(SoundType, int, Normal, Radio)  // a radio is as loud as the player has chosen

  // A sound at a place that may move; none when there is no such template.
  static Ref<Effect> Create(std::string_view /*effect*/, std::string_view /*sound*/, Object* /*parent*/ = nullptr, float /*offset*/ = 0,
                            SoundType = SoundType::Normal) {
    return nullptr;
  }
  void SetVolume(float) {}
  static void EffectOff(std::string_view /*name*/) {}  // all that run
};
