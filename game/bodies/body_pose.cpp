#include "game/bodies/body_pose.h"

#include "game/bodies/character.h"
#include "game/bodies/player_move.h"
#include "game/bodies/player_sit.h"

COMPONENT(BodyPose, Component)

namespace {
constexpr float runs = 4, creeps = 3.6f;             // metres a second, as the clips go
constexpr float legsTurn = 420;                      // degrees a second
constexpr float farthestLegs = 70, backwards = 100;  // degrees from where it looks; beyond, it walks backwards

float Near(float from, float to, float rate, float seconds) { return to + (from - to) * std::exp(-rate * seconds); }
}  // namespace

void BodyPose::Created() {
  owner = object().Get<Character>();
  animator = object().GetBelow<Animator>();
  spine = object().Find("Bip01 Spine");
  chest = object().Find("Bip01 Spine2");
  animator->Set("Gender", float(owner->_Gender));
}
void BodyPose::Enabled() {
  legs = aim = 0;
  lean = before = flinch = {};
}

void BodyPose::Frame() {
  if (owner->Status.IsDeath()) return;
  const auto seconds = float(Time::frame);
  const PlayerMove& move = *owner->Move;
  const float stands = owner->_PlayerSit->Stands();
  const glm::vec3 ahead = move.m_currentDir;
  const float speed = glm::length(ahead) * move.Speed();

  float towards = speed > .4f ? glm::degrees(std::atan2(ahead.x, ahead.z)) : 0, sign = 1;
  if (std::abs(towards) > backwards) towards = std::remainder(towards + 180, 360.f), sign = -1;
  towards = std::clamp(towards, -farthestLegs, farthestLegs);
  legs = std::clamp(towards, legs - legsTurn * seconds, legs + legsTurn * seconds);
  aim = owner->IsMine ? move.AimAngle : Near(aim, move.AimAngle, 14, seconds);
  Lean(ahead, seconds);
  flinch *= std::exp(-9 * seconds);

  const float pace = speed / glm::mix(creeps, runs, stands);
  animator->Set("MoveSpeed", sign * std::min(pace, 1.f));
  animator->Set("MultiMove", std::max(pace, 1.f));
  animator->Set("Height", stands);
  animator->Set("Air", !move.IsGround() && !move.m_isLadder);
  animator->Set("Ladder", move.m_isLadder && !move.IsGround());
}
// Against what speeds it up or slows it down.
void BodyPose::Lean(glm::vec3 ahead, float seconds) {
  if (seconds <= 0) return;
  constexpr float most = 9, ofChange = 2.2f;  // degrees
  const glm::vec3 change = (ahead - std::exchange(before, ahead)) / seconds;
  for (int i = 0; i < 3; ++i) lean[i] = Near(lean[i], std::clamp(change[i] * ofChange, -most, most), 9, seconds);
}

void BodyPose::Flinch(glm::vec3 away) {
  constexpr float most = 24;
  away.y = 0;
  const float far = glm::length(away);
  if (far > 0) flinch = glm::inverse(object().Rotation()) * away / far * most;
}

void BodyPose::LateFrame() {
  if (owner->Status.IsDeath()) return;
  animator->object().SetLocalRotation(TurnOf({lean.z, 0, -lean.x}) * TurnOf({0, legs, 0}));
  auto bend = [](Object& o, glm::vec3 by) { o.SetLocalRotation(TurnOf(by) * o.LocalRotation()); };
  bend(*spine, {aim * .4f, -legs * .5f, 0});
  bend(*chest, glm::vec3(aim * .5f, -legs * .5f, 0) + glm::vec3(flinch.z, 0, -flinch.x));
}
