/*
 * Turns shots into a kick of the view, a spread of the shots and a crosshair size. Each quantity
 * is a pair of a current value and a goal: Fire raises the goals, and Update moves the current
 * values towards them in fixed steps. Once a value arrives, its goal becomes 0 and it returns to
 * rest, except for the movement part of the crosshair, whose goal follows what the player does.
 * The strengths and speeds come from the table row in Current.
 */
#include "game/match/weapons/recoil.h"

#include <algorithm>

#include "game/common/data/csv_manager.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"

namespace {
constexpr int singleShotRate = 60;  // shots per minute; slower weapons kick ten times as hard

// Both versions return exactly the goal once it is within a step. The updates below rely on this,
// as they compare with == to notice the arrival.
float Toward(float from, float to, float step) {
  return from < to ? std::min(from + step, to) : std::max(from - step, to);
}
glm::vec2 Toward(glm::vec2 from, glm::vec2 to, float step) {
  const float remaining = glm::distance(from, to);
  return remaining <= step ? to : from + (to - from) * (step / remaining);
}
}  // namespace

Recoil::Data Recoil::Data::Read(int id) {
  const auto row = CSVManager::Instance().Find(CSVList::Recoil, "ID", std::to_string(id));
  // An unknown id gives zeros, that is, a weapon without recoil.
  if (!row) return {};
  return {.Incline = row->Float("INCLINE"),
          .ImpactMax = row->Float("IMPACT_DOME_MAX"),
          .ImpactDefault = row->Float("IMPACT_DOME_DEFAULT"),
          .ImpactIncrease = row->Float("IMPACT_DOME_INC"),
          .ImpactDecrease = row->Float("IMPACT_DOME_DEC"),
          .CrossMax = row->Float("CROSSHAIR_MAX"),
          .CrossIncrease = row->Float("CROSSHAIR_INC"),
          .CrossDecrease = row->Float("CROSSHAIR_DEC"),
          .CrossDiffer = row->Float("CROSSHAIR_DIFFER"),
          .Move = row->Float("MOVING_MAX_ANGLE"),
          .MoveValueIncrease = row->Float("MOVING_VALUE_INC"),
          .AddJump = row->Float("ADD_VALUE_JUMP"),
          .AddWalk = row->Float("ADD_VALUE_WALK")};
}

// Negative y is up. With an Incline of 2, a weapon at 600 shots per minute kicks up by 1 to 2, one
// at 50 by 10 to 20. The sideways part isn't multiplied and stays within half the Incline. Goals
// start from the current value, so quick shots add up.
float Recoil::Fire(int shotsPerMinute) {
  const float maxKick = Current.Incline * (shotsPerMinute < singleShotRate ? 10 : 1);
  rot.goal.y = rot.current.y - Random::Between(maxKick * .5f, maxKick);
  rot.goal.x = rot.current.x + Random::Between(-.5f, .5f) * Current.Incline;

  impact.goal = std::min(Current.ImpactMax, impact.current + Random::Between(.5f, 1) * Current.ImpactIncrease);
  // Gives the first shot after a rest some spread at once. It comes after the goal, which is thus
  // still counted from 0.
  if (impact.current == 0) impact.current = Random::Between(-1, 1) * Current.ImpactDefault;
  crossFire.goal = std::min(Current.CrossMax, crossFire.current + Random::Between(.5f, 1) * Current.CrossIncrease);
  return maxKick;
}

// Runs in fixed steps, so that the recoil doesn't depend on the frame rate: a kick stays at its peak for one step,
// which is a large part of it.
void Recoil::Update(float seconds) {
  constexpr float step = 1 / 60.f;
  // The tolerance of 1% keeps rounding from skipping a step when a frame lasts just about 1/60
  // second. A frame of 50 ms runs three steps.
  for (unprocessed += seconds; unprocessed > step * .99f; unprocessed -= step) {
    UpdateRot(step);
    UpdateImpact(step);
    UpdateCross(step);
  }
}

// A kick quickly reaches its peak and slowly returns to 0.
void Recoil::UpdateRot(float seconds) {
  // A purely vertical kick of 2 peaks after two steps and needs about .4 seconds to return. The
  // step between them only sets the goal to 0.
  if (rot.goal.y != rot.current.y)
    rot.current = Toward(rot.current, rot.goal, seconds * (rot.goal.y != 0 ? 100.f : 5.f));
  else rot.goal.y = 0;
  if (rot.goal.x != rot.current.x) rot.current = Toward(rot.current, rot.goal, seconds * 10);
  else rot.goal.x = 0;
}
void Recoil::UpdateImpact(float seconds) {
  if (impact.goal == impact.current) impact.goal = 0;
  else
    impact.current = Toward(impact.current, impact.goal,
                            seconds * 10 * (impact.goal == 0 ? Current.ImpactDecrease : Current.ImpactIncrease));
}
// For shots, CrossIncrease sets how far the crosshair opens, CrossDiffer how fast it does, and
// CrossDecrease how fast it closes.
void Recoil::UpdateCross(float seconds) {
  if (crossFire.goal == crossFire.current) crossFire.goal = 0;
  else if (crossFire.goal == 0) crossFire.current = Toward(crossFire.current, 0, seconds * 20 * Current.CrossDecrease);
  else crossFire.current = Toward(crossFire.current, crossFire.goal, seconds * 30 * Current.CrossDiffer);

  if (const Ref<Character> player = Character::MyPlayer; player && player->Move) {
    const bool sits = player->_PlayerSit && player->_PlayerSit->IsSit;
    // With Move 1, AddWalk .5 and AddJump 2, the goal is 1 when standing, 1.5 when walking, 2 when
    // running and 4 when running through the air. Without a player the last goal remains.
    crossMove.goal = sits ? 0 : Current.Move;
    if (player->Move->IsMove()) {
      crossMove.goal += sits || player->Move->IsWalk ? Current.AddWalk : Current.Move;
      if (!player->Move->IsGround()) crossMove.goal += Current.AddJump;
    }
  }
  crossMove.current = Toward(crossMove.current, crossMove.goal, seconds * 10 * Current.MoveValueIncrease);
}

// Random on each call, so call it once per shot and keep the result. A current impact of 5 gives
// up to .05 to each side.
glm::vec2 Recoil::GetImpact() const {
  return glm::vec2(Random::Between(-1, 1), Random::Between(-1, 1)) * impact.current * .01f;
}
