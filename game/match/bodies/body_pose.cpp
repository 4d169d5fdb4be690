#include "game/match/bodies/body_pose.h"

#include "game/ground/data/frame_parts.h"
#include "game/match/bodies/character.h"
#include "game/match/bodies/player_move.h"
#include "game/match/bodies/player_sit.h"
#include "game/match/weapons/inventory.h"

COMPONENT(BodyPose, Component)

namespace {
constexpr float clipsGo = 4;                   // metres per second at which the clips move
constexpr float walking = .5f, hurries = .8f;  // the state machine's value for walking; pace where the run blends in
constexpr float climbing = 1.5f;               // max playback speed of the clip
constexpr float landing = .45f;                // how far the knees bend; 1 = fully
constexpr float flinches = 24;                 // degrees
constexpr double wordComes = .5;               // max seconds between a hit and the notice that it was deadly
constexpr float across = .45f;                 // how much a weapon lowered in front of a wall also turns to the left
constexpr float legsTurn = 420;                // degrees per second
constexpr float shuffle = .3f;                 // pace of the feet when they turn on the spot
constexpr float farthestLegs = 90, backwards = 100;  // degrees from the view direction; walks backwards beyond

// Plays the walk clip faster until the pace is nearly a run: halfway between the two clips the feet would slide.
float GaitOf(float pace) {
  const float more = (pace - hurries) / (1 - hurries) * (1 - walking);
  return pace < walking ? pace : std::clamp(walking + more, walking, 1.f);
}
}  // namespace

void BodyPose::Created() {
  owner = object().Get<Character>();
  animator = object().GetBelow<Animator>();
  spine = object().Find("Bip01 Spine");
  chest = object().Find("Bip01 Spine2");
  head = object().Find("Bip01 Head");
  arms = {chest->Find("Bip01 R UpperArm"), chest->Find("Bip01 L UpperArm")};
  animator->Set("Gender", float(owner->_Gender));
}
void BodyPose::Enabled() {
  legYaw = pitch = wantedLowering = lowering = 0;
  aimShare = 1;
  lastYaw = object().Angles().y;
  isStepping = wasInAir = false;
  kneeBend = 0;
  lean = lastPace = flinch = {};
}

void BodyPose::Frame() {
  if (owner->Status.IsDeath()) return;
  const auto seconds = float(Time::frame);
  const PlayerMove& move = *owner->Move;
  const float stands = owner->_PlayerSit->Stands();
  const glm::vec3 ahead = move.m_currentDir;
  const bool climbs = move.m_isLadder && !move.IsGround();
  const glm::vec3 way = move.Pace();
  const float speed = climbs ? std::abs(way.y) : glm::length(glm::vec2(way.x, way.z));

  float towards = speed > .4f ? glm::degrees(std::atan2(ahead.x, ahead.z)) : 0, sign = 1;
  if (std::abs(towards) > backwards) {
    towards = std::remainder(towards + 180, 360.f);
    sign = -1;
  }
  towards = std::clamp(towards, -farthestLegs, farthestLegs);
  TurnLegs(towards, speed > .4f, seconds);
  pitch = owner->IsMine ? move.AimAngle : Near(pitch, move.AimAngle, 14, seconds);
  aimShare = Near(aimShare, climbs ? 0 : 1, 12, seconds);
  Lean(ahead, seconds);
  if (!owner->IsMine) FeelWall(seconds);
  flinch *= std::exp(-9 * seconds);

  const float pace = speed / clipsGo;
  animator->Set("MoveSpeed", isStepping && pace < shuffle ? shuffle : sign * GaitOf(pace));
  animator->Set("MultiMove", climbs ? std::min(pace, climbing) : pace < walking ? 1 : pace);
  const bool flies = !move.IsGround() && !climbs;
  if (std::exchange(wasInAir, flies) && !flies) kneeBend = landing;
  kneeBend = Near(kneeBend, 0, 7, seconds);
  animator->Set("Height", stands * (1 - kneeBend));
  animator->Set("Air", flies);
  animator->Set("Ladder", climbs);
}
// While the character stands, its feet stay in place until the chest has turned too far; then they step after it.
void BodyPose::TurnLegs(float towards, bool walks, float seconds) {
  constexpr float farthestTwist = 45, arrived = 3, steppingTurn = 240;  // degrees; the last per second
  const float turned = object().Angles().y - std::exchange(lastYaw, object().Angles().y);
  if (!walks) {
    legYaw = std::clamp(std::remainder(legYaw - turned, 360.f), -farthestLegs, farthestLegs);
    isStepping = std::abs(legYaw) > (isStepping ? arrived : farthestTwist);
    if (!isStepping) return;
  }
  const float most = (walks ? legsTurn : steppingTurn) * seconds;
  legYaw = std::clamp(towards, legYaw - most, legYaw + most);
  isStepping = true;
}
// Lowers the weapon to keep its barrel out of a wall. Walls don't move, so a few raycasts per second are enough.
void BodyPose::FeelWall(float seconds) {
  constexpr float arms = .5f, thick = .13f, most = 88;  // metres, metres, degrees
  if (owner->Move->m_isLadder) {                        // the weapon isn't held forward
    wantedLowering = 0;
  } else if ((Time::frameNumber + owner->Id) % 6 == 0) {
    const Ref<Weapon> held = owner->Inven ? owner->Inven->CurrentWeapon : nullptr;
    const float reach = arms + (held ? held->length : 0);
    const glm::vec3 along = TurnOf({pitch, object().Angles().y, 0}) * glm::vec3(0, 0, 1);
    const auto wall = Physics::Ray(chest->Position(), along, reach, PersonModel::ObjectLayer);
    wantedLowering = wall ? std::min(glm::degrees(std::acos(std::max(wall->distance - thick, 0.f) / reach)), most) : 0;
  }
  lowering = Near(lowering, wantedLowering, 10, seconds);
}
// Leans forward when running or speeding up, and back when slowing down.
void BodyPose::Lean(glm::vec3 ahead, float seconds) {
  if (seconds <= 0) return;
  constexpr float most = 9, ofChange = 2.2f, ofPace = 4;  // degrees
  const glm::vec3 change = (ahead - std::exchange(lastPace, ahead)) / seconds;
  for (int i = 0; i < 3; ++i)
    lean[i] = Near(lean[i], std::clamp(change[i] * ofChange, -most, most) + ahead[i] * ofPace, 9, seconds);
}

void BodyPose::Flinch(glm::vec3 away) {
  away.y = 0;
  const float far = glm::length(away);
  if (far <= 0) return;
  flinch = glm::inverse(object().Rotation()) * away / far * flinches;
  lastBlow = away / far;
  lastBlowUntil = Time::now + wordComes;
}
glm::vec3 BodyPose::Shoved() const { return Time::now < lastBlowUntil ? lastBlow : glm::vec3(0); }

void BodyPose::LateFrame() {
  if (owner->Status.IsDeath()) return;
  Object& figure = animator->object();
  const glm::quat body = object().Rotation(), held = glm::inverse(figure.Rotation()) * chest->Rotation();
  figure.SetLocalRotation(TurnOf({lean.z, 0, -lean.x}) * TurnOf({0, legYaw, 0}));
  auto bend = [](Object& o, glm::vec3 by) { o.SetLocalRotation(TurnOf(by) * o.LocalRotation()); };
  bend(*spine, {pitch * aimShare * .4f, -legYaw * .5f, 0});
  if (lowering > .5f)
    for (const Ref<Object>& arm : arms) bend(*arm, {lowering, 0, 0});
  const glm::vec3 thrown(flinch.z, 0, -flinch.x);
  // However the spine bends, weapon and eyes point where the player aims. On a ladder the hands are busy.
  chest->SetRotation(body * TurnOf(glm::vec3(pitch * aimShare, -lowering * across, 0) + thrown) * held);
  head->SetRotation(body * TurnOf(glm::vec3(pitch * .9f, 0, 0) + thrown) * head->LocalRotation());
}
