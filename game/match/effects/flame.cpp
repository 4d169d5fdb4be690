#include "game/match/effects/flame.h"

COMPONENT(Flame, Component)

namespace {
constexpr double duration = .045;  // seconds
}

Ref<Flame> Flame::At(Object& muzzle) {
  const auto source = Template::Load("parts/flame");
  const Ref<Flame> flame = source ? source->Make<Flame>(&muzzle) : nullptr;
  if (flame) flame->object().SetActive(false);
  return flame;
}
void Flame::Flash() {
  endsAt = Time::now + duration;
  object().SetLocalAngles({0, 0, Random::Between(0, 360)});
  object().SetLocalScale(glm::vec3(Random::Between(.8f, 1.15f)));
  object().SetActive(true);
}
void Flame::Frame() {
  if (Time::now >= endsAt) object().SetActive(false);
}
