/*
 * Moves a body between standing (0) and crouched (1) at a steady rate, and derives the collider
 * and the eye height from that one value. Update heads for what IsSit asks, but rises only while
 * four rays upwards find room.
 */
#include "game/match/bodies/player_sit.h"

#include "engine/physics/physics.h"
#include "game/match/bodies/person_model.h"

COMPONENT(PlayerSit, Component)

namespace {
constexpr float tall = 1.8f, crouched = 1.35f;          // metres
constexpr float eyesStanding = 1.64f, eyesLow = 1.17f;  // crouched, just below the top edge of a crate
constexpr float changes = 3;                            // per second: the full change takes a third of a second
}  // namespace

void PlayerSit::Created() {
  feet = object().Get<CharacterController>();
  Reset();
}
void PlayerSit::Reset() {
  IsSit = false;
  sits = 0;
  Fit();
}
void PlayerSit::Fit() {
  feet->height = glm::mix(tall, crouched, sits);
  // Half the height, so that the collider shrinks from the top and its lower end stays at the
  // feet.
  feet->centre = {0, feet->height / 2, 0};
}
void PlayerSit::Update() {
  // Checked again on the way up: a body that meets a ceiling halfway goes back down.
  const float wanted = IsSit || (sits > 0 && !IsStand());
  if (sits == wanted) return;
  const float step = changes * float(Time::frame);
  // Lands exactly on the wanted value, which the comparison above relies on to stop.
  sits = std::clamp(wanted, sits - step, sits + step);
  Fit();
}

float PlayerSit::EyeHeight() const { return glm::mix(eyesStanding, eyesLow, sits); }
bool PlayerSit::IsStand() const {
  constexpr float around = .3f;
  const glm::vec3 feetAt = object().Position() + glm::vec3(0, .1f, 0);
  for (const glm::vec3 side : {glm::vec3(0, 0, around), {0, 0, -around}, {-around, 0, 0}, {around, 0, 0}})
    if (Physics::Ray(feetAt + side, {0, 1, 0}, tall, PersonModel::ObjectLayer)) return false;
  return true;
}
