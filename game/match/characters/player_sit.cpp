#include "game/match/characters/player_sit.h"

#include "engine/physics/physics.h"
#include "game/match/characters/person_model.h"

COMPONENT(PlayerSit, Component)

namespace {
constexpr float standingHeight = 1.8f, crouchedHeight = 1.35f;  // metres
constexpr float standingEyes = 1.64f, crouchedEyes = 1.17f;     // crouched, just below the top edge of a crate
constexpr float changeSpeed = 3;                                // per second: the full change takes a third of a second
}  // namespace

void PlayerSit::Created() {
  controller = object().Get<CharacterController>();
  Reset();
}
void PlayerSit::Reset() {
  IsSit = false;
  crouch = 0;
  ResizeCollider();
}
void PlayerSit::ResizeCollider() {
  controller->height = glm::mix(standingHeight, crouchedHeight, crouch);
  controller->centre = {0, controller->height / 2, 0};
}
void PlayerSit::Update() {
  const float target = IsSit || !IsStand();
  if (crouch == target) return;
  const float step = changeSpeed * float(Time::frame);
  crouch = std::clamp(target, crouch - step, crouch + step);
  ResizeCollider();
}

float PlayerSit::EyeHeight() const { return glm::mix(standingEyes, crouchedEyes, crouch); }
bool PlayerSit::IsStand() const {
  if (crouch == 0) return true;
  constexpr float radius = .2f, bottom = .1f, top = 1.7f;  // the rays stay inside the standing body
  const glm::vec3 from = object().Position() + glm::vec3(0, bottom, 0);
  for (const glm::vec3 side : {glm::vec3(0, 0, radius), {0, 0, -radius}, {-radius, 0, 0}, {radius, 0, 0}})
    if (Physics::Raycast(from + side, {0, 1, 0}, top - bottom, PersonModel::ObjectLayer)) return false;
  // An edge may pass between the rays.
  return controller->CanRise(standingHeight - controller->height, crouch < 1, PersonModel::ObjectLayer);
}
