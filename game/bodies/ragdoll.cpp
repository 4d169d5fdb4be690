#include "game/bodies/ragdoll.h"

COMPONENT(Ragdoll, Component)

void Ragdoll::Created() {
  animator = object().GetBelow<Animator>();
  feet = object().Get<CharacterController>();
  animator->object().Each<RigidBody>([this](RigidBody& limb) {
    limbs.push_back(&limb);
    forms.push_back(limb.object().Get<Collider>());
  });
}
void Ragdoll::Loosen(bool on) {
  feet->Enable(!on);
  animator->Enable(!on);
  for (const Ref<RigidBody>& limb : limbs) limb->kinematic = !on;
  for (const Ref<Collider>& form : forms) form->trigger = !on;
}
void Ragdoll::Fall(glm::vec3 velocity) {
  Loosen(true);
  for (const Ref<RigidBody>& limb : limbs) limb->velocity = velocity;
}
void Ragdoll::Rise() { Loosen(false); }
