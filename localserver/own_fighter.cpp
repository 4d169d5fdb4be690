#include "localserver/own_fighter.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

namespace localserver {

namespace {

constexpr float pace = 5, turnsASecond = 260;  // metres, degrees
constexpr float eyes = 1.6f, chest = 1.1f, head = 1.6f;
constexpr float aimed = 8, looksAside = 100;  // degrees
constexpr int rounds = 30, damage = 24, damageToHeads = 60;
constexpr float toReload = 2.6f;

float Degrees(float radians) { return radians * 57.29578f; }
float YawTo(glm::vec3 way) { return Degrees(std::atan2(way.x, way.z)); }
float Turn(float from, float to) { return std::remainder(to - from, 360.f); }

}  // namespace

OwnFighter::OwnFighter(const Ways& ways, uint16_t user, std::string weapon, Tell tell)
    : ways(ways),
      user(user),
      weapon(std::move(weapon)),
      tell(std::move(tell)),
      random(user),
      skill(.16f + .05f * static_cast<float>(user % 5)) {}

void OwnFighter::Spawn(glm::vec3 place) {
  at = ways.At(ways.Nearest(place));
  path.clear();
  errand = {};
  noticed = 0;
  magazine = rounds;
  untilReady = 1;
}

void OwnFighter::Send(Errand to) {
  errand = std::move(to);
  path.clear();
}

void OwnFighter::Live(const std::vector<Enemy>& enemies, float seconds) {
  untilReady -= seconds;
  moves = false;
  if (const Enemy* enemy = Look(enemies)) {
    if (std::exchange(noticed, enemy->user) != enemy->user) untilReady = std::max(untilReady, .45f + .5f * Chance());
    TurnTo(enemy->at, seconds);
    Fight(*enemy);
  } else {
    noticed = 0;
    Walk(enemies, seconds);
  }
  Say(MoveReq{user, at, yaw, 0, moves ? 1.f : 0.f, pitch});
}

// The nearest one whom nothing hides, and who is not behind him.
const OwnFighter::Enemy* OwnFighter::Look(const std::vector<Enemy>& enemies) const {
  const int here = ways.Nearest(at);
  const Enemy* nearest = nullptr;
  float least = 60;
  for (const Enemy& enemy : enemies) {
    const float far = glm::length(enemy.at - at);
    const bool before = std::abs(Turn(yaw, YawTo(enemy.at - at))) < looksAside;
    const bool isNoticed = !enemy.isHidden && (before || enemy.user == noticed);
    if (far < least && isNoticed && ways.Sees(here, enemy.place)) least = far, nearest = &enemy;
  }
  return nearest;
}

void OwnFighter::TurnTo(glm::vec3 to, float seconds) {
  const glm::vec3 way = to - at;
  const float most = turnsASecond * seconds;
  yaw = std::fmod(yaw + std::clamp(Turn(yaw, YawTo(way)), -most, most) + 360, 360.f);
  pitch = std::clamp(Degrees(std::atan2(-way.y, std::max(std::hypot(way.x, way.z), .1f))), -60.f, 60.f);
}

void OwnFighter::Fight(const Enemy& enemy) {
  if (untilReady > 0 || std::abs(Turn(yaw, YawTo(enemy.at - at))) > aimed) return;
  if (magazine == 0) {
    magazine = rounds;
    untilReady = toReload;
    return Say(InputReq{user, KeyEvent::Reload});
  }
  Shoot(enemy);
  magazine--;
  if (burst-- > 0) return;
  burst = 2 + static_cast<int>(random() % 4);
  untilReady = .35f + .6f * Chance();
}

void OwnFighter::Shoot(const Enemy& enemy) {
  const float far = glm::length(enemy.at - at);
  const float luck = skill * std::clamp(1.25f - far / 45, .15f, 1.f) * (enemy.runs ? .6f : 1.f);
  const bool hits = Chance() < luck, inTheHead = hits && Chance() < .08f;
  const glm::vec3 from = at + glm::vec3(0, eyes, 0);
  glm::vec3 to = enemy.at + glm::vec3(0, inTheHead ? head : chest, 0);
  if (!hits) to += glm::vec3(Chance() - .5f, Chance() * .6f, Chance() - .5f) * (1 + far / 12);
  ShotHit shot{.direction = glm::normalize(to - from), .point = to, .normal = glm::normalize(from - to)};
  if (hits) {
    shot.victim = enemy.user;
    shot.value = inTheHead ? damageToHeads : damage;
    shot.head = inTheHead;
    shot.hitBox = inTheHead ? "Bip01 Head" : "Bip01 Spine1";
  }
  Say(FireReq{user, weapon, {shot}});
}

// To what he has been sent for, to where an enemy is, or just somewhere.
void OwnFighter::Walk(const std::vector<Enemy>& enemies, float seconds) {
  constexpr float near = 2;
  if (IsSent() && glm::length(errand.at - at) < near) {
    errand.seconds -= seconds;
    if (errand.seconds <= 0) std::exchange(errand, {}).done();
    return;
  }
  if (path.empty() && IsSent()) {
    path = ways.Path(ways.Nearest(at), ways.Nearest(errand.at), random());
    if (path.empty()) errand = {};
  } else if (path.empty()) {
    const bool hunts = !enemies.empty() && Chance() < .6f;
    const int goal = hunts ? enemies[random() % enemies.size()].place
                           : static_cast<int>(random() % static_cast<unsigned>(ways.Count()));
    path = ways.Path(ways.Nearest(at), goal, random());
  }
  for (float left = pace * seconds; left > 0 && !path.empty();) {
    const glm::vec3 next = ways.At(path.back()), way = next - at;
    const float far = glm::length(way);
    moves = true;
    TurnTo({next.x, at.y, next.z}, seconds);
    if (far <= left) {
      at = next;
      path.pop_back();
    } else {
      at += way * (left / far);
    }
    left -= far;
  }
}

}  // namespace localserver
