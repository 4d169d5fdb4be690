/*
 * A thrown grenade flies as a rigid body while a routine counts down its fuse, then either shows
 * smoke or hurts the fighters in reach, and at last is switched off. Touches on the way only make
 * the bounce heard.
 */
#include "game/dev/ground_grenade.h"

#include "engine/physics/rigid_body.h"
#include "game/dev/ground_fighter.h"
#include "game/dev/proving_ground.h"

COMPONENT(GroundGrenade, Component, fuse, smokes, reach, damage, bounce)

void GroundGrenade::Throw(glm::vec3 velocity) {
  Ref<RigidBody> body = object().Get<RigidBody>();
  body->velocity = velocity;
  body->angularVelocity = {Random::Between(4, 12), Random::Between(-4, 4), Random::Between(-3, 3)};
  Run(Burn());
}
void GroundGrenade::Touched(const Touch& touch) {
  // Only the speed across the surface counts, so rolling is quiet; 2 metres a second gives a
  // volume of .6.
  const float speed = std::abs(glm::dot(object().Get<RigidBody>()->velocity, touch.normal));
  bounce->volume = std::clamp(speed * .3f, .1f, 1.f);
  bounce->Play();
}
Routine GroundGrenade::Burn() {
  co_await Seconds(fuse);
  if (smokes) ProvingGround::It().effects->smoke->Show(object().Position(), {0, 0, 1});
  else Explode();
  if (smokes) co_await Seconds(6);
  object().SetActive(false);
}

void GroundGrenade::Explode() {
  // Lifted a little, so that the rays to the fighters do not begin in the floor.
  const glm::vec3 at = object().Position() + glm::vec3(0, .2f, 0);
  ProvingGround& ground = ProvingGround::It();
  ground.effects->explosion->Show(at, {0, 0, 1});
  for (const Ref<GroundFighter>& f : ground.fighters) {
    const glm::vec3 way = f->object().Position() + glm::vec3(0, 1, 0) - at;
    // Falls off evenly: at 3.5 of a reach of 7, half of 130 is left, 65. Ground, metal and stone
    // in between shield fully; wood and glass do not.
    const float distance = glm::length(way), part = 1 - distance / reach;
    if (part <= 0 || Physics::Ray(at, way, distance, MaskOf({Layer::Ground, Layer::Metal, Layer::Stone}))) continue;
    f->Hurt(damage * part, (way / std::max(distance, .1f) + glm::vec3(0, .6f, 0)) * 12.f * part, *f->hips);
  }
}
