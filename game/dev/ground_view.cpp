#include "game/dev/ground_view.h"

#include "game/dev/proving_ground.h"

COMPONENT(GroundView, Component, eye, hands, near, scope, guns)

namespace {
constexpr float wide = 64, handsWide = 50;     // degrees, up and down
constexpr glm::vec3 behind{.62f, .3f, -2.9f};  // of the eye, when seen from outside
constexpr uint32_t walls = MaskOf({Layer::Default, Layer::Ground, Layer::Wood, Layer::Metal, Layer::Stone});

float Near(float from, float to, float rate, float seconds) { return to + (from - to) * std::exp(-rate * seconds); }
}  // namespace

void GroundView::Shot() {
  const GroundGun& gun = Gun();
  const float strength = gun.kick * (self->crouches ? .7f : 1) * (1 - .3f * aimed);
  kick += strength;
  back += strength;
  self->yaw += Random::Between(-.35f, .35f) * strength;
  if (gun.scope > 0) bolted = Time::now + gun.interval;
  if (outside) return;
  guns[self->weapon]->Blast();
  ProvingGround::It().effects->Trace(eye->object().Position() + (gun.muzzle->Position() - eye->object().Position()) * .8f, self->bulletEnd);
}
void GroundView::Act(GroundFighter::Deed deed) {
  if (Ref<Animator> animator = Gun().object().GetAbove<Animator>()) {
    animator->Set("AnimationType", float(deed));
    animator->Fire("Trigger");
  }
}

void GroundView::LateFrame() {
  const auto seconds = float(Time::frame);
  if (!self || seconds <= 0) return;
  aimed = Near(aimed, aims && Time::now > bolted && !self->IsReloading() && !self->IsDown(), 14, seconds);
  PlaceEye(seconds);
  PlaceHands(seconds);
}

// A step to each side, two up and down.
glm::vec3 GroundView::Bob() const {
  return glm::vec3(std::sin(phase) * .022f, -std::abs(std::cos(phase)) * .03f, 0) * bobs * (1 - .8f * aimed);
}
void GroundView::PlaceEye(float seconds) {
  const float speed = self->OnGround() ? glm::length(glm::vec2(self->velocity.x, self->velocity.z)) : 0;
  phase += speed * 1.85f * seconds;
  bobs = Near(bobs, std::min(speed / 4.8f, 1.f), 9, seconds);
  if (self->landed > 2) dipping -= std::exchange(self->landed, 0.f) * .16f;
  dipping += (-dip * 160 - dipping * 20) * seconds;  // a spring
  dip += dipping * seconds;

  // The view jumps at once and comes most of the way back.
  const float jump = kick * std::min(1.f, seconds * 28);
  kick -= jump;
  const float sinks = back * std::min(1.f, seconds * 5) * .8f;
  back -= back * std::min(1.f, seconds * 5);
  self->pitch = std::clamp(self->pitch - jump + sinks, -85.f, 85.f);

  // Who lies on the ground is seen from above.
  const bool isDown = self->IsDown(), own = outside || isDown;
  const glm::quat turn = TurnOf({isDown ? std::max(self->pitch, 38.f) : self->pitch, self->yaw, 0});
  glm::vec3 at = isDown ? self->hips->Position() + glm::vec3(0, .3f, 0) : self->Eye() + glm::vec3(0, dip, 0);
  if (own) {
    const glm::vec3 way = turn * (isDown ? glm::vec3(0, 0, -3.6f) : behind);
    const auto wall = Physics::Ray(at, way, glm::length(way) + .2f, walls);
    at += wall ? way * std::max(0.f, (wall->distance - .2f) / glm::length(way)) : way;
  } else {
    at += turn * Bob();
  }
  eye->object().SetPosition(at);
  eye->object().SetRotation(turn * TurnOf({0, 0, own ? 0 : std::sin(phase) * .25f * bobs}));
  eye->layers = own ? ~MaskOf({Layer::FirstPerson}) : ~MaskOf({Layer::FirstPerson, Layer::Mine});
  eye->fieldOfView = wide / glm::mix(1.f, Gun().zoom, aimed);
  self->quiet = !own;
  hands->SetActive(!own);
  scope->object().SetActive(Gun().scope > 0 && aimed > .95f && !own);
  if (Gun().scope > 0) scope->fieldOfView = wide / Gun().scope;
}

// They lag behind the look, sink with the steps, and come before the eye to aim.
void GroundView::PlaceHands(float seconds) {
  const glm::vec2 look(self->yaw, self->pitch);
  const glm::vec2 turned = look - std::exchange(looked, look);
  sway -= glm::clamp(turned, -12.f, 12.f) * .12f;
  sway = glm::clamp(sway, -4.f, 4.f) * std::exp(-11 * seconds);
  const glm::vec3 step = Bob() * glm::vec3(.5f, .35f, 0);
  const glm::vec3 push(0, back * .002f, -back * .006f);
  hands->SetLocalPosition(Gun().aimed * aimed + step + push + glm::vec3(0, dip * .25f, 0));
  hands->SetLocalAngles({sway.y * (1 - .7f * aimed) - back * .4f, sway.x * (1 - .7f * aimed), sway.x * .6f});
  hands->SetLocalScale({leftHanded ? -1 : 1, 1, 1});
  near->fieldOfView = handsWide / glm::mix(1.f, std::sqrt(Gun().zoom), aimed);
  for (size_t i = 0; i < guns.size(); ++i)
    if (Ref<Animator> holder = guns[i]->object().GetAbove<Animator>()) {
      holder->object().SetActive(i == self->weapon);
      holder->Set("Move", bobs > .3f ? 9 : 1);
    }
}
