#include "game/match/characters/footsteps.h"

#include "game/match/effects/effect.h"

namespace {
constexpr float minPace = .7f;          // slower steps are silent
constexpr float interval = .3f;         // seconds between steps
constexpr float earshot = 30;           // metres
constexpr float pitchVariation = .08f;  // so that no two steps sound the same

const char* SoundOf(int ground) {
  switch (Layer(ground)) {
    case Layer::Ground:
    case Layer::Stone:
      return "ZZXQ_S_C_W 1";
    case Layer::Wood:
      return "XQ_S_N_J";
    case Layer::Metal:
      return "XQ_S_M_W";
    default:
      return nullptr;
  }
}
}  // namespace

void Footsteps::Walk(glm::vec3 at, int ground, float pace, float weight, float volume) {
  untilNext -= float(Time::frame);
  if (pace < minPace || untilNext > 0) return;
  untilNext = interval / weight;
  const char* sound = SoundOf(ground);
  const Ref<Effect> step = sound ? Effect::Create("Sound3D", sound) : nullptr;
  if (!step) return;
  step->object().SetPosition(at);
  step->SetDistance(earshot);
  step->SetVolume(volume);
  step->SetSpeed(Random::Between(1 - pitchVariation, 1 + pitchVariation));
}
