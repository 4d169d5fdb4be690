#include "game/dev/ground_wanderer.h"

#include "game/dev/proving_ground.h"

COMPONENT(GroundWanderer, Component, boldness, self)

namespace {
constexpr uint32_t hidesSight = MaskOf({Layer::Ground, Layer::Wood, Layer::Metal, Layer::Stone});
bool Perhaps(float part) { return Random::Between(0, 1) < part; }
}  // namespace

void GroundWanderer::Started() { Run(Live()); }

Routine GroundWanderer::Live() {
  co_await Seconds(Random::Between(0, 2));
  for (;;) {
    if (self->IsDown()) {
      co_await NextFrame();
      continue;
    }
    self->crouches = Perhaps(.2f);
    if (Ref<GroundFighter> other = Perhaps(boldness) ? SomebodySeen() : nullptr) co_await Shoot(other);
    else if (Ref<Object> place = Perhaps(.85f) ? SomePlace() : nullptr) co_await WalkTo(place->Position());
    else co_await LookAround();
  }
}

// Until it is there, or something keeps it from getting nearer.
Routine GroundWanderer::WalkTo(glm::vec3 place) {
  const float pace = Perhaps(.6f) ? 1 : .42f;
  const double until = Time::now + 12;
  double gainedAt = Time::now;
  float nearest = HUGE_VALF;
  while (!self->IsDown() && Time::now < until && Time::now < gainedAt + 1.2) {
    const glm::vec3 left = place - self->object().Position();
    const float distance = glm::length(glm::vec2(left.x, left.z));
    if (distance < .6f) break;
    if (distance < nearest - .1f) nearest = distance, gainedAt = Time::now;
    if (Time::now > gainedAt + .4 && Perhaps(.05f)) self->Jump();
    const bool turned = TurnTo({left.x, 0, left.z}, 260);
    self->way = {0, turned ? pace : pace * .3f};
    if (Perhaps(.0008f)) self->Jump();
    co_await NextFrame();
  }
  self->way = {};
}

Routine GroundWanderer::LookAround() {
  const float yaw = self->yaw + Random::Between(-140, 140);
  const glm::vec3 direction = TurnOf({Random::Between(-12, 8), yaw, 0}) * glm::vec3(0, 0, 1);
  for (const double until = Time::now + Random::Between(1, 2.5f); Time::now < until && !self->IsDown();) {
    TurnTo(direction, 150);
    co_await NextFrame();
  }
}

// A few short bursts, most of them over the other's head.
Routine GroundWanderer::Shoot(Ref<GroundFighter> at) {
  const glm::vec3 aside(Random::Between(-.5f, .5f), Random::Between(-.3f, .9f), Random::Between(-.5f, .5f));
  const double until = Time::now + Random::Between(1.5f, 3);
  self->way = {Random::Between(-.4f, .4f), 0};
  while (at && !at->IsDown() && !self->IsDown() && Time::now < until) {
    const bool aimed = TurnTo(at->Eye() + aside - self->Eye(), 240);
    if (aimed && std::fmod(Time::now, .9) < .35) self->Fire();
    co_await NextFrame();
  }
  self->way = {};
  if (self->gun->rounds < self->gun->magazine / 3) self->Reload();
}

bool GroundWanderer::TurnTo(glm::vec3 direction, float degreesASecond) {
  const float step = degreesASecond * float(Time::frame);
  const float yaw = glm::degrees(std::atan2(direction.x, direction.z));
  const float pitch = -glm::degrees(std::atan2(direction.y, glm::length(glm::vec2(direction.x, direction.z))));
  const float lacks = std::remainder(yaw - self->yaw, 360.f);
  self->yaw += std::clamp(lacks, -step, step);
  self->pitch += std::clamp(pitch - self->pitch, -step, step);
  return std::abs(lacks) < 6;
}
bool GroundWanderer::Sees(glm::vec3 place) const {
  const glm::vec3 eye = self->Eye(), way = place - eye;
  return !Physics::Ray(eye, way, glm::length(way), hidesSight);
}
Ref<Object> GroundWanderer::SomePlace() const {
  const auto& spots = ProvingGround::It().spots;
  for (int i = 0; i < 6 && !spots.empty(); ++i)
    if (const Ref<Object>& spot = spots[size_t(Random::Below(int(spots.size())))]; Sees(spot->Position() + glm::vec3(0, .5f, 0)))
      return spot;
  return nullptr;
}
Ref<GroundFighter> GroundWanderer::SomebodySeen() const {
  const auto& all = ProvingGround::It().fighters;
  for (int i = 0; i < 4; ++i) {
    const Ref<GroundFighter>& other = all[size_t(Random::Below(int(all.size())))];
    if (other != self.get() && !other->IsDown() && glm::distance(other->Eye(), self->Eye()) > 4 && Sees(other->Eye())) return other;
  }
  return nullptr;
}
