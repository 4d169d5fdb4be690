#include "servers/match/bot_fighter.h"
#include "messages/match_rules.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

namespace servers {

namespace {

constexpr float runSpeed = 5, turnSpeed = 260;  // metres and degrees per second
constexpr float eyes = 1.6f, chest = 1.1f, head = 1.6f;
constexpr float aimedWithin = 8, seenWithin = 100;  // degrees
constexpr int usualRounds = 30, usualDamage = 60;
constexpr float toBodies = .33f, toHeads = .48f;  // fractions of a weapon's damage
constexpr float toReload = 2.6f;

float Degrees(float radians) { return radians * 57.29578f; }
float YawTo(glm::vec3 way) { return Degrees(std::atan2(way.x, way.z)); }
float Turn(float from, float to) { return std::remainder(to - from, 360.f); }

}  // namespace

BotFighter::BotFighter(const Ways& ways, uint16_t user, const WeaponRow* weapon, BotSkill skill, Tell tell)
    : ways(ways), user(user), weapon(weapon), tell(std::move(tell)), random(user), skill(skill) {}

void BotFighter::Spawn(glm::vec3 point) {
  at = ways.At(ways.Nearest(point));
  path.clear();
  errand = {};
  noticedEnemy = attacker = 0;
  roundsLeft = Rounds();
  pause = 1;
  grenades = carriesAny ? 1 : 0;
  ducks = false;  // respawned players stand
  fuse = 0;
}

void BotFighter::Send(Errand to) {
  errand = std::move(to);
  path.clear();
}

bool BotFighter::IsThere() const {
  constexpr float near = 2;
  return IsSent() && glm::distance(errand.at, at) < near;
}

void BotFighter::Guard(glm::vec3 what) {
  constexpr float nearest = 3, farthest = 12, stays = 1;
  const int guarded = ways.Nearest(what);
  const auto isPost = [&](int place) {
    const float far = glm::distance(ways.At(place), what);
    return far > nearest && far < farthest && ways.Sees(place, guarded);
  };
  Send({ways.At(SomePlace(isPost).value_or(guarded)), stays * (1 + Chance()), [] {}});
}

void BotFighter::Live(const std::vector<Enemy>& enemies, float seconds) {
  pause -= seconds;
  pace = {0, 0};
  LetBurst(enemies, seconds);
  if (const Enemy* enemy = Look(enemies)) {
    Notice(*enemy);
    TurnTo(enemy->at, seconds);
    if (path.empty()) Fight(*enemy);
    else Go(seconds);
  } else if (noticedEnemy && pause > 0) {  // reloads first, and may be out of sight for that
    TurnTo(watchedPlace, seconds);
    Go(seconds);
  } else {
    if (noticedEnemy) Follow(enemies);
    if (roundsLeft < Rounds() / 2 && pause <= 0) Reload();
    Duck(IsThere());
    Walk(enemies, seconds);
  }
  attacker = 0;
  Say(MoveReq{user, at, yaw, pace.x, pace.y, pitch});
}

void BotFighter::Notice(const Enemy& enemy) {
  constexpr size_t runsOn = 3;                 // path steps that it still takes while it reacts
  const float surprise = IsThere() ? .5f : 1;  // a waiting bot expects enemies
  watchedPlace = enemy.at;
  if (std::exchange(noticedEnemy, enemy.user) == enemy.user) return;
  pause = std::max(pause, surprise * skill.reactionSeconds * (.65f + .7f * Chance()));
  if (path.size() > runsOn) path.erase(path.begin(), path.end() - runsOn);
}
// Heads for the enemy that has just gone out of sight.
void BotFighter::Follow(const std::vector<Enemy>& enemies) {
  const uint16_t lost = std::exchange(noticedEnemy, 0);
  for (const Enemy& enemy : enemies)
    if (enemy.user == lost && !IsSent()) path = ways.Path(ways.Nearest(at), enemy.waypoint, random());
}

// Bots that stand still get hit, so they move a few steps between bursts, and closer if the enemy is too far to hit
// well. A bot that can't shoot hides, if possible.
void BotFighter::Dodge(const Enemy& enemy, bool hides) {
  constexpr float nearest = 2, farthest = 6, meets = 15, tooNear = 4;  // metres
  const float far = glm::distance(enemy.at, at);
  const int here = ways.Nearest(at);
  const auto fits = [&](int place) {
    const glm::vec3 there = ways.At(place);
    const float way = glm::distance(there, at);
    const float then = glm::distance(there, enemy.at);
    const bool isNearer = far < meets || IsSniper() || then < far;
    return way > nearest && way < farthest && then > tooNear && ways.Sees(here, place) && !IsTaken(place) &&
           (hides ? !ways.Sees(place, enemy.waypoint) : isNearer && ways.Sees(place, enemy.waypoint));
  };
  if (const auto there = SomePlace(fits)) path = ways.Path(here, *there, random());
  else if (hides) return Dodge(enemy, false);
  Duck(false);
}

// The nearest enemy that isn't hidden and is in the field of view, has been noticed before, or has just hit the bot.
const BotFighter::Enemy* BotFighter::Look(const std::vector<Enemy>& enemies) const {
  const int here = ways.Nearest(at);
  const Enemy* nearest = nullptr;
  float least = throwsOnly ? 28 : 60;  // metres
  for (const Enemy& enemy : enemies) {
    const float far = glm::length(enemy.at - at);
    const bool before = std::abs(Turn(yaw, YawTo(enemy.at - at))) < seenWithin;
    const bool isNoticed = !enemy.isHidden && (before || enemy.user == noticedEnemy || enemy.user == attacker);
    if (far < least && isNoticed && ways.Sees(here, enemy.waypoint)) {
      least = far;
      nearest = &enemy;
    }
  }
  return nearest;
}

void BotFighter::TurnTo(glm::vec3 to, float seconds) {
  const glm::vec3 way = to - at;
  const float most = turnSpeed * seconds;
  yaw = std::fmod(yaw + std::clamp(Turn(yaw, YawTo(way)), -most, most) + 360, 360.f);
  pitch = std::clamp(Degrees(std::atan2(-way.y, std::max(std::hypot(way.x, way.z), .1f))), -60.f, 60.f);
}

void BotFighter::Fight(const Enemy& enemy) {
  if (pause > 0 || std::abs(Turn(yaw, YawTo(enemy.at - at))) > aimedWithin) return;
  if (throwsOnly) return fuse <= 0 ? Throw(enemy) : Dodge(enemy, true);
  if (roundsLeft == 0) {
    Reload();
    return Dodge(enemy, true);
  }
  Shoot(enemy);
  --roundsLeft;
  if (burstLeft-- > 0) return;
  burstLeft = IsSniper() ? 0 : 2 + int(random() % 4);
  pause = IsSniper() ? 60 / float(weapon->shotsAMinute) : .35f + .6f * Chance();
  const float far = glm::length(enemy.at - at);
  if (grenades > 0 && far > 10 && far < 25 && Chance() < .3f && CanThrowTo(enemy.at)) Throw(enemy);
  else if (Chance() < .7f) Dodge(enemy, false);
  else Duck(!ducks && far > 10);
}

int BotFighter::Rounds() const { return weapon ? weapon->rounds : usualRounds; }
void BotFighter::Reload() {
  roundsLeft = Rounds();
  pause = toReload;
  Say(InputReq{user, KeyEvent::Reload});
}

void BotFighter::Duck(bool down) {
  if (std::exchange(ducks, down) != down) Say(SitWalkReq{user, down, false});
}

// A grenade lands about where it was aimed only if the ground on the way there and just behind it is walkable.
// Elsewhere, players would see it in one place and its explosion in another.
bool BotFighter::CanThrowTo(glm::vec3 place) const {
  constexpr float aside = .8f, step = .6f;  // metres
  const float far = glm::distance(place, at);
  for (float gone = 0; gone < far + 1; ++gone) {
    const glm::vec3 below = at + (place - at) * (gone / far), off = ways.At(ways.Nearest(below)) - below;
    if (std::hypot(off.x, off.z) > aside || std::abs(off.y) > step) return false;
  }
  return true;
}
void BotFighter::Throw(const Enemy& enemy) {
  constexpr float gravity = 9.81f, flies = 1.2f,
                  rolls = .15f;             // seconds; rolling covers the distance of that much flight
  const float slips = .5f / skill.hitRate;  // metres
  grenades--;
  fuse = MatchRules::fuse;
  pause = 1.5f;
  grenadePlace = enemy.at + glm::vec3(Chance() - .5f, 0, Chance() - .5f) * slips;
  const glm::vec3 from = at + glm::vec3(0, eyes, 0);
  const glm::vec3 way = grenadePlace - from;
  const float ahead = flies + rolls;
  const glm::vec3 velocity(way.x / ahead, way.y / flies + gravity * flies / 2, way.z / ahead);
  Say(ThrowGrenadeReq{user, GrenadeType::Bomb, from, velocity, Grenade(), 100});
}
void BotFighter::LetBurst(const std::vector<Enemy>& enemies, float seconds) {
  if (fuse <= 0) return;
  fuse -= seconds;
  if (fuse > 0) return;
  BombReq burst{
      .user = user, .type = int32_t(GrenadeType::Bomb), .weapon = Grenade(), .effect = "Bomb3", .at = grenadePlace};
  const int burstAt = ways.Nearest(grenadePlace);
  for (const Enemy& enemy : enemies) {
    const float inside = MatchRules::burstReach - glm::length(enemy.at - grenadePlace);
    if (inside <= 0 || !ways.Sees(burstAt, enemy.waypoint)) continue;
    burst.victims.push_back(enemy.user);
    burst.damage.push_back(int32_t(inside * MatchRules::burstHarm));
  }
  Say(burst);
}

void BotFighter::Shoot(const Enemy& enemy) {
  const float far = glm::length(enemy.at - at), reach = IsSniper() ? 60 : 45;
  const float luck = skill.hitRate * (IsSniper() ? 2 : 1) * (hurries ? 2 : 1) *
                     std::clamp(1.25f - far / reach, .15f, 1.f) * (enemy.runs || enemy.ducks ? .6f : 1.f);
  const bool hits = Chance() < luck, inTheHead = hits && Chance() < .08f;
  const glm::vec3 from = at + glm::vec3(0, eyes, 0);
  glm::vec3 to = enemy.at + glm::vec3(0, inTheHead ? head : chest, 0);
  if (!hits) to += glm::vec3(Chance() - .5f, Chance() * .6f, Chance() - .5f) * (1 + far / 12);
  const glm::vec3 way = to - from, along = way == glm::vec3(0) ? glm::vec3(0, 0, 1) : glm::normalize(way);
  ShotHit shot{.direction = along, .point = to, .normal = -along};
  if (hits) {
    shot.victim = enemy.user;
    const int damage = weapon ? weapon->damage : usualDamage;
    shot.damage = int32_t(float(damage) * (inTheHead ? toHeads : toBodies));
    shot.head = inTheHead;
    shot.hitBox = inTheHead ? "Bip01 Head" : "Bip01 Spine1";
  }
  Say(FireReq{user, weapon ? weapon->name : "", {shot}});
}

// Towards its errand, an enemy or a random place.
void BotFighter::Walk(const std::vector<Enemy>& enemies, float seconds) {
  if (IsThere()) return Wait(enemies, seconds);
  if (path.empty() && IsSent()) {
    path = ways.Path(ways.Nearest(at), ways.Nearest(errand.at), random());
    if (path.empty()) errand = {};
  } else if (path.empty()) {
    const bool hunts = !enemies.empty() && (hurries || Chance() < .6f);
    const int goal = hunts ? enemies[random() % enemies.size()].waypoint : int(random() % unsigned(ways.Count()));
    path = ways.Path(ways.Nearest(at), goal, random());
  }
  if (path.empty()) return;
  constexpr size_t looksAhead = 4;  // steps
  const glm::vec3 ahead = ways.At(path[path.size() - std::min(path.size(), looksAhead)]);
  TurnTo({ahead.x, at.y, ahead.z}, seconds);
  Go(seconds);
}

bool BotFighter::IsTaken(int place) const {
  constexpr float room = .9f;  // metres
  return std::any_of(near.begin(), near.end(),
                     [&](glm::vec3 other) { return glm::distance(other, ways.At(place)) < room; });
}
void BotFighter::PassOthers() {
  if (path.empty() || !IsTaken(path.back())) return;
  const glm::vec3 wanted = ways.At(path.back());
  float least = 2.5f;  // metres; the longest detour
  for (const int place : ways.Next(ways.Nearest(at)))
    if (const float far = glm::distance(ways.At(place), wanted); far < least && !IsTaken(place)) {
      least = far;
      path.back() = place;
    }
}

// Moves along the path, independent of the direction it looks in.
void BotFighter::Go(float seconds) {
  const glm::vec3 before = at;
  PassOthers();
  for (float left = runSpeed * seconds; left > 0 && !path.empty();) {
    const glm::vec3 next = ways.At(path.back()), way = next - at;
    const float far = glm::length(way);
    if (far <= left) {
      at = next;
      path.pop_back();
    } else {
      at += way * (left / far);
    }
    left -= far;
  }
  if (at == before) return;
  const float turn = (YawTo(at - before) - yaw) / 57.29578f;
  pace = {std::sin(turn), std::cos(turn)};
}

// Turns to enemies that it hears, and otherwise looks around.
void BotFighter::Wait(const std::vector<Enemy>& enemies, float seconds) {
  constexpr float earshot = 18, looks = 1.2f;  // metres, seconds
  const int place = int(random() % unsigned(ways.Count()));
  if (Chance() < seconds / looks && ways.Sees(ways.Nearest(at), place)) watchedPlace = ways.At(place);
  float least = earshot;
  for (const Enemy& enemy : enemies)
    if (const float far = glm::distance(enemy.at, at); enemy.runs && far < least) {
      least = far;
      watchedPlace = enemy.at;
    }
  TurnTo(watchedPlace, seconds);
  errand.seconds -= seconds;
  if (errand.seconds <= 0) std::exchange(errand, {}).done();
}

}  // namespace servers
