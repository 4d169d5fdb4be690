/*
 * A gun holds its own rounds and shows its shots: flash, sound and a spent case. Counting the
 * rounds and timing the shots is left to the fighter. If it has a twin, it makes a second gun in
 * the bearer's left hand and passes every other Blast to it.
 */
#include "game/dev/ground_gun.h"

#include "engine/animation/animator.h"
#include "game/dev/ground_cases.h"
#include "game/dev/proving_ground.h"

COMPONENT(GroundGun, Component, title, kind, interval, automatic, magazine, damage, spread, kick, reloading, zoom, scope, aimed, muzzle,
          port, twin, shot, reload)

// The left one is the right one, mirrored.
void GroundGun::Created() {
  rounds = magazine;
  Ref<Animator> bearer = twin ? object().GetAbove<Animator>() : nullptr;
  Ref<Object> hand = bearer ? bearer->object().Find("Bip01 L Hand") : nullptr;
  if (!hand) return;
  other = twin->Make<GroundGun>(hand);
  Object& o = other->object();
  o.SetLocalPosition({.02f, -.115f, .035f});
  o.SetLocalAngles({90, 0, 0});
  o.SetLocalScale({-1, 1, 1});
  o.SetLayer(hand->Layer(), true);
}
// The left gun hangs from the other hand, not from this object, so it has to be destroyed
// separately.
void GroundGun::Destroyed() {
  if (other) World::Destroy(&other->object());
}

void GroundGun::Blast() {
  // The exchange yields the old value: the first shot is shown here, the second by the left gun.
  if (other && std::exchange(othersTurn, !othersTurn)) return other->Blast();
  ProvingGround& ground = ProvingGround::It();
  Object& flash = ground.effects->flash->Show(muzzle->Position(), muzzle->Forward());
  const bool near = muzzle->Layer() == int(Layer::FirstPerson);
  // Pooled flashes are reused by all guns, so layer and size are set on each shot.
  flash.SetLayer(muzzle->Layer(), true);
  flash.SetLocalScale(glm::vec3(near ? .45f : 1.f));
  shot->Play();
  if (!port) return;
  const glm::vec3 out = port->Right() * Random::Between(1.6f, 2.4f) + glm::vec3(0, Random::Between(1, 1.8f), 0);
  ground.cases->Throw(port->Position(), out);
}
