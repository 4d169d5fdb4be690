#include "game/match/bodies/footsteps.h"

#include "game/match/effects/effect.h"

namespace {
constexpr float loudest = .7f;  // lowest pace that is heard
constexpr float between = .3f;  // seconds between steps
constexpr float earshot = 30;   // metres
constexpr float varies = .08f;  // random change of pitch, so that no two steps sound the same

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
  if (pace < loudest || untilNext > 0) return;
  untilNext = between / weight;
  const char* sound = SoundOf(ground);
  const Ref<Effect> step = sound ? Effect::Create("Sound3D", sound) : nullptr;
  if (!step) return;
  step->object().SetPosition(at);
  step->SetDistance(earshot);
  step->SetVolume(volume);
  step->SetSpeed(Random::Between(1 - varies, 1 + varies));
}
