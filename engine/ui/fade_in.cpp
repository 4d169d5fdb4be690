#include "fade_in.h"

#include "engine/core/time.h"

namespace engine {
COMPONENT(FadeIn, Widget)

Routine FadeIn::Appear() {
  // In seconds. Steps are limited, because the first frame of a screen may take long.
  constexpr float length = .12f, longestStep = 1 / 30.f;
  for (float time = 0;; time += std::min(float(Time::realFrame), longestStep)) {
    part = 1 - std::pow(1 - std::min(time / length, 1.f), 2.f);
    object().Changed();
    if (part >= 1) co_return;
    co_await NextFrame();
  }
}

}  // namespace engine
