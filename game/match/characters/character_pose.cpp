#include "game/match/characters/character_pose.h"

#include "game/common/data/time_steps.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"
#include "game/match/weapons/inventory.h"

COMPONENT(CharacterPose, Component)

namespace {
constexpr float clipSpeed = 4;                  // metres per second at which the clips move
constexpr float walkPace = .5f, runPace = .8f;  // the state machine's value for walking; pace where the run blends in
constexpr float maxClimbSpeed = 1.5f;           // max playback speed of the clip
constexpr float landingBend = .45f;             // how far the knees bend; 1 = fully
constexpr float flinchAngle = 24;               // degrees
constexpr double deathNoticeDelay = .5;         // max seconds between a hit and the notice that it was deadly
constexpr float sidewaysShare = .45f;           // how much a weapon lowered in front of a wall also turns to the left
constexpr float legTurnSpeed = 420;             // degrees per second
constexpr float shufflePace = .3f;              // pace of the feet when they turn on the spot
constexpr float maxLegAngle = 90, backwardsAngle = 100;  // degrees from the view direction; walks backwards beyond

// Plays the walk clip faster until the pace is nearly a run: halfway between the two clips the feet would slide.
float GaitOf(float pace) {
  const float excess = (pace - runPace) / (1 - runPace) * (1 - walkPace);
  return pace < walkPace ? pace : std::clamp(walkPace + excess, walkPace, 1.f);
}
}  // namespace

void CharacterPose::Created() {
  owner = object().Get<Character>();
  animator = object().GetInDescendants<Animator>();
  spine = object().Find("Bip01 Spine");
  chest = object().Find("Bip01 Spine2");
  head = object().Find("Bip01 Head");
  arms = {chest->Find("Bip01 R UpperArm"), chest->Find("Bip01 L UpperArm")};
  animator->Set("Gender", float(owner->_Gender));
}
void CharacterPose::Enabled() {
  legYaw = pitch = targetLowering = lowering = 0;
  aimShare = 1;
  lastYaw = object().Angles().y;
  isStepping = wasInAir = false;
  kneeBend = 0;
  lean = lastMovement = flinch = {};
}

void CharacterPose::Frame() {
  if (owner->Status.IsDeath()) return;
  const auto seconds = float(Time::frame);
  const PlayerMove& move = *owner->Move;
  const float standing = owner->_PlayerSit->StandingShare();
  const glm::vec3 movement = move.m_currentDir;
  const bool isClimbing = move.m_isLadder && !move.IsGround();
  const glm::vec3 velocity = move.Velocity();
  const float speed = isClimbing ? std::abs(velocity.y) : glm::length(glm::vec2(velocity.x, velocity.z));

  float legAngle = speed > .4f ? glm::degrees(std::atan2(movement.x, movement.z)) : 0, sign = 1;
  if (std::abs(legAngle) > backwardsAngle) {
    legAngle = std::remainder(legAngle + 180, 360.f);
    sign = -1;
  }
  legAngle = std::clamp(legAngle, -maxLegAngle, maxLegAngle);
  TurnLegs(legAngle, speed > .4f, seconds);
  pitch = owner->IsMine ? move.AimAngle : Damp(pitch, move.AimAngle, 14, seconds);
  aimShare = Damp(aimShare, isClimbing ? 0 : 1, 12, seconds);
  Lean(movement, seconds);
  if (!owner->IsMine) LowerAtWall(seconds);
  flinch *= std::exp(-9 * seconds);

  const float pace = speed / clipSpeed;
  animator->Set("MoveSpeed", isStepping && pace < shufflePace ? shufflePace : sign * GaitOf(pace));
  animator->Set("MultiMove", isClimbing ? std::min(pace, maxClimbSpeed) : pace < walkPace ? 1 : pace);
  const bool isInAir = !move.IsGround() && !isClimbing;
  if (std::exchange(wasInAir, isInAir) && !isInAir) kneeBend = landingBend;
  kneeBend = Damp(kneeBend, 0, 7, seconds);
  animator->Set("Height", standing * (1 - kneeBend));
  animator->Set("Air", isInAir);
  animator->Set("Ladder", isClimbing);
}
// While the character stands, its feet stay in place until the chest has turned too far; then they step after it.
void CharacterPose::TurnLegs(float angle, bool isWalking, float seconds) {
  constexpr float maxTwist = 45, minTwist = 3, steppingTurnSpeed = 240;  // degrees; the last per second
  const float turned = object().Angles().y - std::exchange(lastYaw, object().Angles().y);
  if (!isWalking) {
    legYaw = std::clamp(std::remainder(legYaw - turned, 360.f), -maxLegAngle, maxLegAngle);
    isStepping = std::abs(legYaw) > (isStepping ? minTwist : maxTwist);
    if (!isStepping) return;
  }
  const float maxTurn = (isWalking ? legTurnSpeed : steppingTurnSpeed) * seconds;
  legYaw = std::clamp(angle, legYaw - maxTurn, legYaw + maxTurn);
  isStepping = true;
}
// Lowers the weapon to keep its barrel out of a wall. Walls don't move, so a few raycasts per second are enough.
void CharacterPose::LowerAtWall(float seconds) {
  constexpr float armLength = .5f, margin = .13f, maxLowering = 88;  // metres, metres, degrees
  if (owner->Move->m_isLadder) {                                     // the weapon isn't held forward
    targetLowering = 0;
  } else if ((Time::frameNumber + owner->Id) % 6 == 0) {
    const Ref<Weapon> held = owner->Inven ? owner->Inven->CurrentWeapon : nullptr;
    const float reach = armLength + (held ? held->length : 0);
    const glm::vec3 direction = RotationFromAngles({pitch, object().Angles().y, 0}) * glm::vec3(0, 0, 1);
    const auto wall = Physics::Raycast(chest->Position(), direction, reach, PersonModel::ObjectLayer);
    targetLowering =
        wall ? std::min(glm::degrees(std::acos(std::max(wall->distance - margin, 0.f) / reach)), maxLowering) : 0;
  }
  lowering = Damp(lowering, targetLowering, 10, seconds);
}
// Leans forward when running or speeding up, and back when slowing down.
void CharacterPose::Lean(glm::vec3 movement, float seconds) {
  if (seconds <= 0) return;
  constexpr float maxLean = 9, changeFactor = 2.2f, speedFactor = 4;  // degrees
  const glm::vec3 change = (movement - std::exchange(lastMovement, movement)) / seconds;
  for (int i = 0; i < 3; ++i)
    lean[i] =
        Damp(lean[i], std::clamp(change[i] * changeFactor, -maxLean, maxLean) + movement[i] * speedFactor, 9, seconds);
}

void CharacterPose::Flinch(glm::vec3 direction) {
  direction.y = 0;
  const float magnitude = glm::length(direction);
  if (magnitude <= 0) return;
  flinch = glm::inverse(object().Rotation()) * direction / magnitude * flinchAngle;
  lastHit = direction / magnitude;
  lastHitUntil = Time::now + deathNoticeDelay;
}
glm::vec3 CharacterPose::LastHitDirection() const { return Time::now < lastHitUntil ? lastHit : glm::vec3(0); }

void CharacterPose::LateFrame() {
  if (owner->Status.IsDeath()) return;
  Object& model = animator->object();
  const glm::quat body = object().Rotation(), chestPose = glm::inverse(model.Rotation()) * chest->Rotation();
  model.SetLocalRotation(RotationFromAngles({lean.z, 0, -lean.x}) * RotationFromAngles({0, legYaw, 0}));
  auto bend = [](Object& o, glm::vec3 by) { o.SetLocalRotation(RotationFromAngles(by) * o.LocalRotation()); };
  bend(*spine, {pitch * aimShare * .4f, -legYaw * .5f, 0});
  if (lowering > .5f)
    for (const Ref<Object>& arm : arms) bend(*arm, {lowering, 0, 0});
  const glm::vec3 flinchAngles(flinch.z, 0, -flinch.x);
  // However the spine bends, weapon and eyes point where the player aims. On a ladder the hands are busy.
  chest->SetRotation(
      body * RotationFromAngles(glm::vec3(pitch * aimShare, -lowering * sidewaysShare, 0) + flinchAngles) * chestPose);
  head->SetRotation(body * RotationFromAngles(glm::vec3(pitch * .9f, 0, 0) + flinchAngles) * head->LocalRotation());
}
