#include "game/match/characters/ragdoll.h"

#include "engine/physics/physics.h"
#include "game/match/characters/person_model.h"

COMPONENT(Ragdoll, Component)

void Ragdoll::Created() {
  animator = object().GetInDescendants<Animator>();
  controller = object().Get<CharacterController>();
  grip = animator->object().Find("Bip01 R Grip");
  gripAtRest = grip->LocalRotation();
  chest = animator->object().Find("Bip01 Spine2")->Get<RigidBody>();
  animator->object().Each<RigidBody>([this](RigidBody& limb) {
    limb.friction = 1.2f;    // keeps players who die while running from sliding on
    limb.continuous = true;  // floors are thin
    limbs.push_back(&limb);
    colliders.push_back(limb.object().Get<Collider>());
  });
}
void Ragdoll::SetFalling(bool on) {
  isFalling = on;
  controller->Enable(!on);
  animator->Enable(!on);
  SetFree(on);
}
void Ragdoll::SetFree(bool on) {
  for (const Ref<RigidBody>& limb : limbs) limb->kinematic = !on;
  for (const Ref<Collider>& collider : colliders) collider->trigger = !on;
}
// Limbs that reach through a wall or are stuck in a thin floor must not hold the body up.
void Ragdoll::FreeStuckLimbs() {
  const glm::vec3 hips = limbs.front()->object().Position();
  for (size_t i = 1; i < limbs.size(); ++i) {
    const glm::vec3 offset = glm::vec3(limbs[i]->object().Matrix() * glm::vec4(colliders[i]->centre * 2.f, 1)) - hips;
    if (Physics::Raycast(hips, glm::normalize(offset), glm::length(offset), PersonModel::ObjectLayer))
      colliders[i]->trigger = true;
  }
}
// A hit pushes the highest limbs most, so that the body topples, even when crouched, instead of collapsing.
void Ragdoll::Fall(glm::vec3 velocity, glm::vec3 shove) {
  constexpr float strength = 4.4f;                 // metres per second at the highest limb
  constexpr glm::vec3 velocityShare(.6f, 1, .6f);  // share of the running speed that is left
  SetFalling(true);
  fellAt = Time::now;
  FreeStuckLimbs();
  const auto height = [&](const Ref<RigidBody>& limb) { return limb->object().Position().y - object().Position().y; };
  float highest = .1f;
  for (const Ref<RigidBody>& limb : limbs) highest = std::max(highest, height(limb));
  for (const Ref<RigidBody>& limb : limbs)
    limb->velocity = velocity * velocityShare + shove * (height(limb) / highest * strength);
}
void Ragdoll::Rise() {
  SetFalling(false);
  grip->SetLocalRotation(gripAtRest);
}
// Slows the body down until it lies still. Then only rays can hit it; otherwise it would block players.
void Ragdoll::Settle() {
  constexpr double toppleAfter = .6, dampAfter = 1, restAfter = 2.6;  // seconds since the fall
  constexpr float maxDrag = 12;
  const double elapsed = Time::now - fellAt;
  if (elapsed > toppleAfter) Topple();
  for (const Ref<RigidBody>& limb : limbs)
    limb->angularDrag = maxDrag * float(std::clamp((elapsed - dampAfter) / (restAfter - dampAfter), 0., 1.));
  if (elapsed > restAfter) SetFree(false);
}
// Topples bodies that kneel, lean on a wall or hang.
void Ragdoll::Topple() {
  constexpr float minUp = .5f, acceleration = 14;  // min up component of the chest; metres per second squared
  constexpr float maxHeight = .5f;                 // metres above the ground
  if (!Physics::Raycast(limbs.front()->object().Position(), {0, -1, 0}, maxHeight, PersonModel::ObjectLayer))
    FreeStuckLimbs();
  if (chest->object().Up().y < minUp) return;
  const glm::vec3 side = chest->object().Right();
  chest->velocity += side * (side.y > 0 ? -acceleration : acceleration) * float(Time::frame);
}
void Ragdoll::LateFrame() {
  if (!isFalling || limbs.front()->kinematic) return;
  Settle();
  TurnWeapon();
}
// Turns the held weapon on its side.
void Ragdoll::TurnWeapon() {
  constexpr float rate = 5;
  const glm::quat current = grip->Rotation();
  const glm::vec3 direction = grip->Forward();
  grip->SetForward({direction.x, 0, direction.z});
  const glm::quat target = grip->Rotation() * RotationFromAngles({0, 0, 90});
  grip->SetRotation(glm::slerp(current, target, 1 - std::exp(-rate * float(Time::frame))));
}
