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
    limb.friction = 1.2f;    // who has been shot while he ran doesn't slide on as if on ice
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
// Hands that reach through a wall, and what a thin floor has caught, must not hold him up.
void Ragdoll::LetGo() {
  const glm::vec3 hips = limbs.front()->object().Position();
  for (size_t i = 1; i < limbs.size(); ++i) {
    const glm::vec3 way = glm::vec3(limbs[i]->object().Matrix() * glm::vec4(forms[i]->centre * 2.f, 1)) - hips;
    if (Physics::Ray(hips, glm::normalize(way), glm::length(way), PersonModel::ObjectLayer)) forms[i]->trigger = true;
  }
}
// A hit throws back what is high up: so the body topples, and does not sink into itself. Who crouches topples, too.
void Ragdoll::Fall(glm::vec3 velocity, glm::vec3 shove) {
  constexpr float strength = 4.4f;         // metres a second, of what is highest
  constexpr glm::vec3 keeps(.6f, 1, .6f);  // of its run: his feet no longer carry him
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
// Who lies moves less and less, and then no more. What lies still would stop those who walk, unless rays alone meet it.
void Ragdoll::Settle() {
  constexpr double topples = .6, calms = 1, rests = 2.6;  // seconds
  constexpr float most = 12;
  const double lies = Time::now - fellAt;
  if (lies > topples) Topple();
  for (const Ref<RigidBody>& limb : limbs)
    limb->angularDrag = most * float(std::clamp((lies - calms) / (rests - calms), 0., 1.));
  if (lies > rests) SetFree(false);
}
// Nobody goes on kneeling, leaning on a wall, or hanging.
void Ragdoll::Topple() {
  constexpr float upright = .5f, pull = 14;  // metres a second, each second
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
// What the hand still holds comes to lie on its side.
void Ragdoll::TurnWeapon() {
  constexpr float rate = 5;
  const glm::quat now = grip->Rotation();
  const glm::vec3 along = grip->Forward();
  grip->SetForward({along.x, 0, along.z});
  const glm::quat lies = grip->Rotation() * TurnOf({0, 0, 90});
  grip->SetRotation(glm::slerp(now, lies, 1 - std::exp(-rate * float(Time::frame))));
}
