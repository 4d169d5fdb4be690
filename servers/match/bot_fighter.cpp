/*
 * Plays a bot step by step: Update looks for an enemy, then fights, follows it or walks on, and
 * ends by sending the bot's position. What the bot does goes out as messages through Say. Three
 * things carry over between steps and steer it: the path still to walk, the enemy it has noticed,
 * and the pause before it may act again. A thrown grenade runs separately in UpdateGrenade, so it
 * can burst when Update is no longer called.
 */
#include "servers/match/bot_fighter.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "messages/match_rules.h"

namespace servers {

namespace {

constexpr float runSpeed = 5, turnSpeed = 260;                            // metres and degrees per second
constexpr float eyeHeight = 1.6f, chestHeight = 1.1f, headHeight = 1.6f;  // metres
constexpr float aimTolerance = 8, viewAngle = 100;                        // degrees
constexpr int defaultRounds = 30, defaultDamage = 60;
constexpr float bodyDamage = .33f, headDamage = .48f;  // fractions of a weapon's damage
constexpr float reloadSeconds = 2.6f;

float Degrees(float radians) { return radians * 57.29578f; }
// Yaw 0 looks along positive z, and 90 along positive x.
float YawTo(glm::vec3 offset) { return Degrees(std::atan2(offset.x, offset.z)); }
// The shortest turn, with its sign: from 350 to 10 it is 20 and not -340.
float Turn(float from, float to) { return std::remainder(to - from, 360.f); }

}  // namespace

// The user id seeds the random numbers, so that bots with different ids don't all choose alike.
BotFighter::BotFighter(const NavigationGraph& navigation, uint16_t user, const WeaponRow* weapon, BotSkill skill,
                       Tell tell)
    : navigation(navigation), user(user), weapon(weapon), tell(std::move(tell)), random(user), skill(skill) {}

// Starts on a waypoint, as paths and sight are worked out between waypoints. An unfinished errand
// is dropped without calling its done, and a grenade that hasn't burst yet is forgotten.
void BotFighter::Spawn(glm::vec3 point) {
  at = navigation.At(navigation.Nearest(point));
  path.clear();
  errand = {};
  noticedEnemy = attacker = 0;
  roundsLeft = MagazineSize();
  pause = 1;
  grenades = carriesGrenades ? 1 : 0;
  isCrouching = false;  // respawned players stand
  fuse = 0;
}

void BotFighter::Send(Errand to) {
  errand = std::move(to);
  // Without a path, Walk plans a new one to the errand's place.
  path.clear();
}

bool BotFighter::HasArrived() const {
  constexpr float near = 2;
  return IsSent() && glm::distance(errand.at, at) < near;
}

void BotFighter::Guard(glm::vec3 what) {
  constexpr float nearest = 3, farthest = 12, stays = 1;
  const int guarded = navigation.Nearest(what);
  const auto isPost = [&](int place) {
    const float distance = glm::distance(navigation.At(place), what);
    return distance > nearest && distance < farthest && navigation.Sees(place, guarded);
  };
  // Stays for one to two seconds, at the guarded place itself if no post fits. The empty function
  // is needed, because IsSent takes an errand without one for no errand.
  Send({navigation.At(RandomWaypoint(isPost).value_or(guarded)), stays * (1 + Chance()), [] {}});
}

void BotFighter::Update(const std::vector<Enemy>& enemies, float seconds) {
  pause -= seconds;
  movement = {0, 0};
  if (const Enemy* enemy = Look(enemies)) {
    Notice(*enemy);
    TurnTo(enemy->at, seconds);
    // It shoots only when its path is finished. Until then it walks on while it faces the enemy.
    if (path.empty()) Fight(*enemy);
    else MoveAlongPath(seconds);
  } else if (noticedEnemy && pause > 0) {  // reloads first, and may be out of sight for that
    TurnTo(lookTarget, seconds);
    MoveAlongPath(seconds);
  } else {
    // Reached only when the pause is over, so a bot that loses its enemy while reloading finishes
    // that first.
    if (noticedEnemy) Follow(enemies);
    // Without an enemy in sight it reloads early: with a magazine of 30, from 14 rounds down.
    if (roundsLeft < MagazineSize() / 2 && pause <= 0) Reload();
    Crouch(HasArrived());
    Walk(enemies, seconds);
  }
  // A hit draws attention for one step only. After that, noticedEnemy keeps the attacker in mind
  // if Look has found it.
  attacker = 0;
  Say(MoveReq{user, at, yaw, movement.x, movement.y, pitch});
}

void BotFighter::Notice(const Enemy& enemy) {
  constexpr size_t reactionSteps = 3;                // path steps that it still takes while it reacts
  const float delayFactor = HasArrived() ? .5f : 1;  // a waiting bot expects enemies
  lookTarget = enemy.at;
  // For an enemy that it already turns to, only the place is updated; a new delay each step would
  // keep it from ever shooting.
  if (std::exchange(noticedEnemy, enemy.user) == enemy.user) return;
  // With .7 reactionSeconds the delay is between .455 and .945 seconds, and half of that at an
  // errand's place. The maximum keeps a longer pause, such as for reloading.
  pause = std::max(pause, delayFactor * skill.reactionSeconds * (.65f + .7f * Chance()));
  // Paths are stored backwards with the next waypoint at the end, so this cuts off the far part
  // and keeps the next three.
  if (path.size() > reactionSteps) path.erase(path.begin(), path.end() - reactionSteps);
}
// Heads for the enemy that has just gone out of sight.
void BotFighter::Follow(const std::vector<Enemy>& enemies) {
  // The enemy is forgotten in any case, but a bot with an errand keeps to its own way.
  const uint16_t lost = std::exchange(noticedEnemy, 0);
  for (const Enemy& enemy : enemies)
    if (enemy.user == lost && !IsSent()) path = navigation.Path(navigation.Nearest(at), enemy.waypoint, random());
}

// Bots that stand still get hit, so they move a few steps between bursts, and closer if the enemy is too far to hit
// well. A bot that can't shoot hides, if possible.
void BotFighter::Dodge(const Enemy& enemy, bool hides) {
  constexpr float nearest = 2, farthest = 6, goodRange = 15, minRange = 4;  // metres
  const float distance = glm::distance(enemy.at, at);
  const int here = navigation.Nearest(at);
  const auto fits = [&](int place) {
    const glm::vec3 there = navigation.At(place);
    const float step = glm::distance(there, at);
    const float newDistance = glm::distance(there, enemy.at);
    // Beyond 15 metres, a bot without a sniper rifle accepts only places that bring it closer.
    const bool isBetterRange = distance < goodRange || IsSniper() || newDistance < distance;
    return step > nearest && step < farthest && newDistance > minRange && navigation.Sees(here, place) &&
           !IsOccupied(place) &&
           (hides ? !navigation.Sees(place, enemy.waypoint) : isBetterRange && navigation.Sees(place, enemy.waypoint));
  };
  if (const auto there = RandomWaypoint(fits)) path = navigation.Path(here, *there, random());
  else if (hides) return Dodge(enemy, false);
  Crouch(false);
}

// The nearest enemy that isn't hidden and is in the field of view, has been noticed before, or has just hit the bot.
const BotFighter::Enemy* BotFighter::Look(const std::vector<Enemy>& enemies) const {
  // The result points into the given enemies, so it is valid only as long as they are.
  const int here = navigation.Nearest(at);
  const Enemy* nearest = nullptr;
  float closest = hasOnlyGrenades ? 28 : 60;  // metres
  for (const Enemy& enemy : enemies) {
    const float distance = glm::length(enemy.at - at);
    // The angle counts to each side, so the whole field of view is 200 degrees wide.
    const bool isInView = std::abs(Turn(yaw, YawTo(enemy.at - at))) < viewAngle;
    const bool isNoticed = !enemy.isHidden && (isInView || enemy.user == noticedEnemy || enemy.user == attacker);
    if (distance < closest && isNoticed && navigation.Sees(here, enemy.waypoint)) {
      closest = distance;
      nearest = &enemy;
    }
  }
  return nearest;
}

void BotFighter::TurnTo(glm::vec3 to, float seconds) {
  const glm::vec3 offset = to - at;
  const float maxTurn = turnSpeed * seconds;
  // Turns by at most 260 degrees a second, which is 13 in a step of .05 seconds. Adding 360 before
  // the remainder keeps the yaw from becoming negative: -5 becomes 355.
  yaw = std::fmod(yaw + std::clamp(Turn(yaw, YawTo(offset)), -maxTurn, maxTurn) + 360, 360.f);
  // Looking down is positive. The least horizontal distance of .1 avoids a steep pitch for targets
  // almost at the same spot.
  pitch = std::clamp(Degrees(std::atan2(-offset.y, std::max(std::hypot(offset.x, offset.z), .1f))), -60.f, 60.f);
}

void BotFighter::Fight(const Enemy& enemy) {
  if (pause > 0 || std::abs(Turn(yaw, YawTo(enemy.at - at))) > aimTolerance) return;
  // In this mode the number of grenades doesn't matter: it throws the next one as soon as the last
  // has burst, and hides until then.
  if (hasOnlyGrenades) return fuse <= 0 ? Throw(enemy) : Dodge(enemy, true);
  if (roundsLeft == 0) {
    Reload();
    return Dodge(enemy, true);
  }
  Shoot(enemy);
  --roundsLeft;
  // Tested before it is lowered, so a value of 2 allows three shots. Bursts thus have 3 to 6
  // shots, and a sniper's has one.
  if (shotsLeftInBurst-- > 0) return;
  shotsLeftInBurst = IsSniper() ? 0 : 2 + int(random() % 4);
  // A sniper waits as long as the weapon needs, 1.5 seconds at 40 shots a minute. IsSniper is true
  // only with a weapon, so the pointer isn't null here.
  pause = IsSniper() ? 60 / float(weapon->shotsAMinute) : .35f + .6f * Chance();
  const float distance = glm::length(enemy.at - at);
  if (grenades > 0 && distance > 10 && distance < 25 && Chance() < .3f && CanThrowTo(enemy.at)) Throw(enemy);
  else if (Chance() < .7f) Dodge(enemy, false);
  else Crouch(!isCrouching && distance > 10);
}

int BotFighter::MagazineSize() const { return weapon ? weapon->rounds : defaultRounds; }
void BotFighter::Reload() {
  // The magazine is full at once; it is the pause that keeps the bot from shooting meanwhile.
  roundsLeft = MagazineSize();
  pause = reloadSeconds;
  Say(InputReq{user, KeyEvent::Reload});
}

void BotFighter::Crouch(bool down) {
  // Tells the match only about a change, so it may be called in every step.
  if (std::exchange(isCrouching, down) != down) Say(SitWalkReq{user, down, false});
}

// A grenade lands about where it was aimed only if the ground on the way there and just behind it is walkable.
// Elsewhere, players would see it in one place and its explosion in another.
bool BotFighter::CanThrowTo(glm::vec3 place) const {
  constexpr float maxOffset = .8f, maxHeight = .6f;  // metres
  const float distance = glm::distance(place, at);
  // Checks the ground at every metre and up to one metre past the target. The distance must not be
  // zero, as it is divided by; Fight asks only beyond 10 metres.
  for (float travelled = 0; travelled < distance + 1; ++travelled) {
    const glm::vec3 below = at + (place - at) * (travelled / distance),
                    off = navigation.At(navigation.Nearest(below)) - below;
    if (std::hypot(off.x, off.z) > maxOffset || std::abs(off.y) > maxHeight) return false;
  }
  return true;
}
void BotFighter::Throw(const Enemy& enemy) {
  // Rolling covers as much distance as flying for rollSeconds.
  constexpr float gravity = 9.81f, flightSeconds = 1.2f, rollSeconds = .15f;
  const float missDistance = .5f / skill.hitRate;  // metres
  grenades--;
  fuse = MatchRules::grenadeFuse;
  pause = 1.5f;
  // Worse bots miss by more: a hitRate of .26 gives 1.9 metres, so up to about .96 to either side
  // on each axis. The place is kept because UpdateGrenade lets the grenade burst there.
  grenadeTarget = enemy.at + glm::vec3(Chance() - .5f, 0, Chance() - .5f) * missDistance;
  const glm::vec3 from = at + glm::vec3(0, eyeHeight, 0);
  const glm::vec3 offset = grenadeTarget - from;
  const float ahead = flightSeconds + rollSeconds;
  // The horizontal way is spread over flight and rolling: 13.5 metres in 1.35 seconds need 10
  // metres a second. Upwards, half of gravity times the flight time is added to make up for the
  // fall, about 5.9 metres a second.
  const glm::vec3 velocity(offset.x / ahead, offset.y / flightSeconds + gravity * flightSeconds / 2, offset.z / ahead);
  Say(ThrowGrenadeReq{user, GrenadeType::Bomb, from, velocity, Grenade(), 100});
}
void BotFighter::UpdateGrenade(const std::vector<Enemy>& enemies, float seconds) {
  if (fuse <= 0) return;
  fuse -= seconds;
  // Only the step in which the fuse runs out gets past here, so a grenade bursts once.
  if (fuse > 0) return;
  BombReq burst{
      .user = user, .type = int32_t(GrenadeType::Bomb), .weapon = Grenade(), .effect = "Bomb3", .at = grenadeTarget};
  const int burstAt = navigation.Nearest(grenadeTarget);
  for (const Enemy& enemy : enemies) {
    // How far the enemy is within the radius: damage is highest at the centre and falls to nothing
    // at the edge.
    const float inside = MatchRules::explosionRadius - glm::length(enemy.at - grenadeTarget);
    if (inside <= 0 || !navigation.Sees(burstAt, enemy.waypoint)) continue;
    burst.victims.push_back(enemy.user);
    burst.damage.push_back(int32_t(inside * MatchRules::explosionDamagePerMetre));
  }
  Say(burst);
}

void BotFighter::Shoot(const Enemy& enemy) {
  const float distance = glm::length(enemy.at - at), reach = IsSniper() ? 60 : 45;
  // Distance counts only beyond a quarter of the reach: with 45 metres, an enemy at 36 leaves a
  // factor of .45, and the chance never falls below .15 of its base.
  const float luck = skill.hitRate * (IsSniper() ? 2 : 1) * (isHunting ? 2 : 1) *
                     std::clamp(1.25f - distance / reach, .15f, 1.f) *
                     (enemy.isRunning || enemy.isCrouching ? .6f : 1.f);
  const bool hits = Chance() < luck, inTheHead = hits && Chance() < .08f;
  const glm::vec3 from = at + glm::vec3(0, eyeHeight, 0);
  glm::vec3 to = enemy.at + glm::vec3(0, inTheHead ? headHeight : chestHeight, 0);
  // Misses spread wider with distance: at 24 metres, up to 1.5 metres to each side and 1.8
  // upwards.
  if (!hits) to += glm::vec3(Chance() - .5f, Chance() * .6f, Chance() - .5f) * (1 + distance / 12);
  // Normalizing a zero vector would give no valid direction, so a fixed one replaces it.
  const glm::vec3 offset = to - from, along = offset == glm::vec3(0) ? glm::vec3(0, 0, 1) : glm::normalize(offset);
  ShotHit shot{.direction = along, .point = to, .normal = -along};
  if (hits) {
    shot.victim = enemy.user;
    const int damage = weapon ? weapon->damage : defaultDamage;
    // The fraction is cut off: 60 damage become 19 for the body and 28 for the head.
    shot.damage = int32_t(float(damage) * (inTheHead ? headDamage : bodyDamage));
    shot.head = inTheHead;
    shot.hitBox = inTheHead ? "Bip01 Head" : "Bip01 Spine1";
  }
  Say(FireReq{user, weapon ? weapon->name : "", {shot}});
}

// Towards its errand, an enemy or a random place.
void BotFighter::Walk(const std::vector<Enemy>& enemies, float seconds) {
  if (HasArrived()) return Wait(enemies, seconds);
  if (path.empty() && IsSent()) {
    path = navigation.Path(navigation.Nearest(at), navigation.Nearest(errand.at), random());
    // A place that can't be reached ends the errand without calling its done, and the bot chooses
    // its own way again.
    if (path.empty()) errand = {};
  } else if (path.empty()) {
    const bool hunts = !enemies.empty() && (isHunting || Chance() < .6f);
    const int goal = hunts ? enemies[random() % enemies.size()].waypoint : int(random() % unsigned(navigation.Count()));
    path = navigation.Path(navigation.Nearest(at), goal, random());
  }
  if (path.empty()) return;
  constexpr size_t stepsAhead = 4;
  // Looks at the fourth waypoint from here, or at the goal if fewer are left, which smooths its
  // turns. Using its own height keeps the view level.
  const glm::vec3 ahead = navigation.At(path[path.size() - std::min(path.size(), stepsAhead)]);
  TurnTo({ahead.x, at.y, ahead.z}, seconds);
  MoveAlongPath(seconds);
}

bool BotFighter::IsOccupied(int place) const {
  constexpr float minGap = .9f;  // metres
  return std::any_of(near.begin(), near.end(),
                     [&](glm::vec3 other) { return glm::distance(other, navigation.At(place)) < minGap; });
}
void BotFighter::AvoidOthers() {
  if (path.empty() || !IsOccupied(path.back())) return;
  const glm::vec3 wanted = navigation.At(path.back());
  // Shrinks with each better neighbour, so the free one closest to the wanted waypoint wins. If
  // none is free, the path stays as it is.
  float closest = 2.5f;  // metres; the longest detour
  for (const int place : navigation.Next(navigation.Nearest(at)))
    if (const float distance = glm::distance(navigation.At(place), wanted); distance < closest && !IsOccupied(place)) {
      closest = distance;
      path.back() = place;
    }
}

// Moves along the path, independent of the direction it looks in.
void BotFighter::MoveAlongPath(float seconds) {
  const glm::vec3 before = at;
  AvoidOthers();
  // What is left of the step's distance carries over to the next waypoint, so short gaps don't
  // slow the bot down.
  for (float left = runSpeed * seconds; left > 0 && !path.empty();) {
    const glm::vec3 next = navigation.At(path.back()), offset = next - at;
    const float distance = glm::length(offset);
    if (distance <= left) {
      at = next;
      path.pop_back();
    } else {
      at += offset * (left / distance);
    }
    left -= distance;
  }
  if (at == before) return;
  // The input is relative to the view: walking to the right of where it looks gives 1 to the right
  // and 0 forward.
  const float turn = (YawTo(at - before) - yaw) / 57.29578f;
  movement = {std::sin(turn), std::cos(turn)};
}

// Turns to enemies that it hears, and otherwise looks around.
void BotFighter::Wait(const std::vector<Enemy>& enemies, float seconds) {
  constexpr float hearingRange = 18, lookInterval = 1.2f;  // metres, seconds
  const int place = int(random() % unsigned(navigation.Count()));
  // The chance grows with the length of the step, so it tries a new direction about every 1.2
  // seconds, whatever the step rate.
  if (Chance() < seconds / lookInterval && navigation.Sees(navigation.Nearest(at), place))
    lookTarget = navigation.At(place);
  float closest = hearingRange;
  for (const Enemy& enemy : enemies)
    if (const float distance = glm::distance(enemy.at, at); enemy.isRunning && distance < closest) {
      closest = distance;
      lookTarget = enemy.at;
    }
  TurnTo(lookTarget, seconds);
  errand.seconds -= seconds;
  // The errand is emptied before its function runs, so that the function can send the bot on a new
  // one without it being erased.
  if (errand.seconds <= 0) std::exchange(errand, {}).done();
}

}  // namespace servers
