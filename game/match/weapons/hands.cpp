/*
 * Computes the position and angles of the first-person weapon anew in each frame from a few
 * smoothed values. Follow updates these from the movement and view of the watched character, and
 * LateFrame then adds them up into one offset. Hold must have set weight and reach for the weapon
 * in the hands, since they scale the sway and the distance at which a wall lowers it. The bomb
 * reads hasBomb from the same hands and rises or sinks accordingly.
 */
#include "game/match/weapons/hands.h"

#include <cmath>

#include "game/common/data/time_steps.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_move.h"
#include "game/match/weapons/weapon.h"

COMPONENT(Hands, Component)
COMPONENT(BombInHands, Component)

namespace {
constexpr float maxSpeed = 6;           // metres per second
constexpr float phasePerMetre = 1.5f;   // phase of the steps per metre, in radians
constexpr float maxWeight = 76;         // of all weapons in the table
constexpr float hardLanding = 3;        // metres per second
constexpr float armLength = .45f;       // metres from the eyes to the grip
constexpr float minWallDistance = .3f;  // metres that the body keeps the eyes from a wall

// A weapon without room in front of it turns about its grip, down and across.
constexpr float putAwayDistance = .6f;  // metres that a weapon is lowered when put away
constexpr glm::vec3 grip(.12f, -.17f, .43f), loweredAngles(26, -38, -14), near(0, -.03f, -.1f);
}  // namespace

void Hands::Hold(const Weapon& weapon) {
  // Half the table's maximum, 38, gives .5; anything above 76 counts as 1.
  weight = std::min(float(weapon._Data.Weight) / maxWeight, 1.f);
  reach = armLength + weapon.length;
}
void Hands::Kick(float strength) { recoil += strength; }

void Hands::LateFrame() {
  const auto seconds = float(Time::frame);
  // Follow divides by the frame time, so a frame without any is skipped.
  if (seconds <= 0 || !Character::MyPlayer) return;
  Follow(seconds);
  // The drop equals the squared cosine of the phase, so the weapon sinks twice per swing from side
  // to side: lowest in the middle, highest at both ends.
  const float side = std::sin(phase), drop = 1 - side * side;
  const glm::vec3 step = glm::vec3(side, -drop, 0) * .011f * runShare * (.7f + .6f * weight);
  // Moves the origin to make up for the rotation, so that lowering leaves the grip in place except
  // for the small shift by `near`.
  const glm::vec3 aside = grip - RotationFromAngles(loweredAngles * lowered) * grip + near * lowered;
  object().SetLocalPosition(step + aside +
                            glm::vec3(0, dip * .25f + recoil * .002f - putAway * putAwayDistance, -recoil * .009f));
  object().SetLocalAngles(glm::vec3(sway.y - recoil * .55f, sway.x, sway.x * .6f) + loweredAngles * lowered);
}

void Hands::Follow(float seconds) {
  const Character& body = owner ? *owner : *Character::MyPlayer;
  const glm::vec3 movement = body.object().Position() - std::exchange(lastPlace, body.object().Position());
  const float speed = glm::length(glm::vec2(movement.x, movement.z)) / seconds;
  const bool onGround = body.Move && body.Move->IsGround();
  // At 6 m/s the phase grows by 9 radians per second, about 0.7 seconds per cycle. The cap keeps a
  // sudden jump in position from racing through the steps.
  phase += onGround ? std::min(speed, maxSpeed) * phasePerMetre * seconds : 0;
  runShare = Damp(runShare, onGround ? std::min(speed / maxSpeed, 1.f) : 0, 9, seconds);

  const float lastFallSpeed = std::exchange(fallSpeed, -movement.y / seconds);
  // A landing shows as a fast fall in the last frame that has ended in this one. Falling at 5 m/s
  // pushes the weapon down at .8 m/s.
  if (onGround && lastFallSpeed > hardLanding && fallSpeed < hardLanding)
    dipSpeed -= std::min(lastFallSpeed, 12.f) * .16f;
  InSubsteps(seconds, [this](float part) {  // small steps keep the spring stable
    dipSpeed += (-dip * 160 - dipSpeed * 20) * part;
    dip += dipSpeed * part;
  });

  const glm::vec3 eyes = object().Parent()->Angles();
  const glm::vec2 look(eyes.y, eyes.x), turn = look - std::exchange(lastLook, look);
  // Heavier weapons lag more: the same turn moves the heaviest by .17 of its angle, but a
  // weightless one by only .07.
  sway -=
      glm::clamp(glm::vec2(Util::AngleCheck(turn.x), Util::AngleCheck(turn.y)), -12.f, 12.f) * (.07f + .1f * weight);
  // They also recover more slowly, as the decay rate falls from 14 per second at weight 0 to 8 at
  // weight 1.
  sway = glm::clamp(sway, -5.f, 5.f) * std::exp((6 * weight - 14) * seconds);
  recoil = Damp(recoil, 0, 9, seconds);
  lowered = Damp(lowered, isBusy ? 1 : Obstruction(), 12, seconds);
  putAway = Damp(putAway, isBusy ? 1 : 0, 9, seconds);
}
float Hands::Obstruction() const {
  const Object& eyes = *object().Parent();
  const auto wall = Physics::Raycast(eyes.Position(), eyes.Forward(), reach, PersonModel::ObjectLayer);
  // With a reach of 1.2 m, a wall at .75 m gives .45 / .9 = .5, so the weapon is half lowered.
  return wall ? std::clamp((reach - wall->distance) / (reach - minWallDistance), 0.f, 1.f) : 0;
}

void BombInHands::Created() { object().SetLayer(int(Layer::FirstPerson), true); }
void BombInHands::LateFrame() {
  constexpr float hiddenOffset = .5f, minVisible = .02f;
  const Ref<Hands> hands = object().Parent()->GetInDescendants<Hands>();
  risen = Damp(risen, hands && hands->hasBomb ? 1 : 0, 9, float(Time::frame));
  Show(object().Child(0), risen > minVisible);
  // From half a metre below when lowered to its normal place when fully raised.
  object().SetLocalPosition({0, (risen - 1) * hiddenOffset, 0});
}
