#include "game/match/bodies/ragdoll.h"

#include "engine/physics/physics.h"
#include "game/match/bodies/person_model.h"

COMPONENT(Ragdoll, Component)

void Ragdoll::Created() {
  animator = object().GetBelow<Animator>();
  feet = object().Get<CharacterController>();
  grip = animator->object().Find("Bip01 R Grip");
  gripAtRest = grip->LocalRotation();
  chest = animator->object().Find("Bip01 Spine2")->Get<RigidBody>();
  animator->object().Each<RigidBody>([this](RigidBody& limb) {
    limb.friction = 1.2f;    // keeps players who die while running from sliding on
    limb.continuous = true;  // floors are thin
    limbs.push_back(&limb);
    forms.push_back(limb.object().Get<Collider>());
  });
}
void Ragdoll::Loosen(bool on) {
  isFalling = on;
  feet->Enable(!on);
  animator->Enable(!on);
  SetFree(on);
}
void Ragdoll::SetFree(bool on) {
  for (const Ref<RigidBody>& limb : limbs) limb->kinematic = !on;
  for (const Ref<Collider>& form : forms) form->trigger = !on;
}
// Limbs that reach through a wall or are stuck in a thin floor must not hold the body up.
void Ragdoll::LetGo() {
  const glm::vec3 hips = limbs.front()->object().Position();
  for (size_t i = 1; i < limbs.size(); ++i) {
    const glm::vec3 way = glm::vec3(limbs[i]->object().Matrix() * glm::vec4(forms[i]->centre * 2.f, 1)) - hips;
    if (Physics::Ray(hips, glm::normalize(way), glm::length(way), PersonModel::ObjectLayer)) forms[i]->trigger = true;
  }
}
// A hit pushes the highest limbs most, so that the body topples, even when crouched, instead of collapsing.
void Ragdoll::Fall(glm::vec3 velocity, glm::vec3 shove) {
  constexpr float strength = 4.4f;         // metres per second at the highest limb
  constexpr glm::vec3 keeps(.6f, 1, .6f);  // share of the running speed that is left
  Loosen(true);
  fellAt = Time::now;
  LetGo();
  const auto height = [&](const Ref<RigidBody>& limb) { return limb->object().Position().y - object().Position().y; };
  float highest = .1f;
  for (const Ref<RigidBody>& limb : limbs) highest = std::max(highest, height(limb));
  for (const Ref<RigidBody>& limb : limbs)
    limb->velocity = velocity * keeps + shove * (height(limb) / highest * strength);
}
void Ragdoll::Rise() {
  Loosen(false);
  grip->SetLocalRotation(gripAtRest);
}
// Slows the body down until it lies still. Then only rays can hit it; otherwise it would block players.
void Ragdoll::Settle() {
  constexpr double topples = .6, calms = 1, rests = 2.6;  // seconds since the fall
  constexpr float most = 12;
  const double lies = Time::now - fellAt;
  if (lies > topples) Topple();
  for (const Ref<RigidBody>& limb : limbs)
    limb->angularDrag = most * float(std::clamp((lies - calms) / (rests - calms), 0., 1.));
  if (lies > rests) SetFree(false);
}
// Topples bodies that kneel, lean on a wall or hang.
void Ragdoll::Topple() {
  constexpr float upright = .5f, pull = 14;  // min up component of the chest; metres per second squared
  constexpr float hangs = .5f;               // metres above the ground
  if (!Physics::Ray(limbs.front()->object().Position(), {0, -1, 0}, hangs, PersonModel::ObjectLayer)) LetGo();
  if (chest->object().Up().y < upright) return;
  const glm::vec3 side = chest->object().Right();
  chest->velocity += side * (side.y > 0 ? -pull : pull) * float(Time::frame);
}
void Ragdoll::LateFrame() {
  if (!isFalling || limbs.front()->kinematic) return;
  Settle();
  TurnWeapon();
}
// Turns the held weapon on its side.
void Ragdoll::TurnWeapon() {
  constexpr float rate = 5;
  const glm::quat now = grip->Rotation();
  const glm::vec3 along = grip->Forward();
  grip->SetForward({along.x, 0, along.z});
  const glm::quat lies = grip->Rotation() * TurnOf({0, 0, 90});
  grip->SetRotation(glm::slerp(now, lies, 1 - std::exp(-rate * float(Time::frame))));
}
