#include "servers/match/damage_system.h"

#include <algorithm>

#include "messages/match_rules.h"
#include "servers/match/plausibility.h"

namespace servers {

namespace {

constexpr glm::vec3 middle(0, 1, 0), eyes(0, 1.5f, 0);  // metres above a character's position
constexpr float tolerance = 3;                          // metres, for bad connections
constexpr float throwReach = 60;
constexpr double maxDelay = 5;  // for bad connections

}  // namespace

const WeaponRow* DamageSystem::WeaponOf(const Fighter& fighter, const FireReq& shot) const {
  const WeaponRow* weapon = state.server.shared.goods.FindNamedWeapon(shot.weapon);
  const bool isPossible = weapon && fighter.health > 0 && fighter.weapons.contains(weapon->name) &&
                          shot.hits.size() <= PelletsOf(weapon->group);
  return isPossible ? weapon : nullptr;
}

int DamageSystem::MaxDamage(const Fighter& by, const WeaponRow& weapon, const ShotHit& hit) const {
  const Fighter* target = state.Find(hit.victim);
  const float reach = weapon.group == WeaponGroup::Knife ? MatchRules::meleeRange : MatchRules::gunRange;
  if (!target || !AreNear(by.body.at, target->body.at, reach) || !CanHaveSeen(by, *target, hit)) return 0;
  return weapon.damage * (weapon.group == WeaponGroup::Sniper ? 2 : 1);
}

// Clients show other players where they were a moment ago, on a bad connection up to a second. Then the shot has to
// arrive. With a higher limit, players would be hit long after they have taken cover.
template <class Fits>
bool DamageSystem::HasBeen(const Fighter& fighter, Fits fits) const {
  constexpr double maxDisplayDelay = 2;
  return fighter.trail.HasAnySince(state.Now() - maxDisplayDelay, fits);
}

// On the shooter's client, a straight line hit the victim and nothing before.
bool DamageSystem::CanHaveSeen(const Fighter& by, const Fighter& victim, const ShotHit& hit) const {
  constexpr float maxMove = 1.5f;  // metres that the shooter may have moved since their last message
  if (!by.isClient) return true;   // bots only shoot at enemies that they see
  const auto isThere = [&](glm::vec3 at) { return glm::distance(at + middle, hit.point) < tolerance; };
  return HasBeen(victim, isThere) && HasBeen(by, [&](glm::vec3 at) {
           const float hitDistance = glm::dot(hit.point - at - eyes, hit.direction);
           const glm::vec3 from = hit.point - hit.direction * std::max(hitDistance, 0.f);
           return glm::distance(from, at + eyes) < tolerance &&
                  !state.navigation.IsWallBetween(from + hit.direction * std::clamp(hitDistance, 0.f, maxMove),
                                                  hit.point);
         });
}

void DamageSystem::RecordThrow(Fighter& by, const ThrowGrenadeReq& grenade) const {
  constexpr float maxSpeed = 45;  // metres per second
  std::erase_if(by.grenades, [&](const Fighter::Grenade& one) {
    return state.Now() > one.thrownAt + MatchRules::grenadeFuse + maxDelay;
  });
  const bool isEvent = state.Mode() == EGameModeType::MODETYPE_EVENT;
  const bool isPossible = isEvent || (grenade.type == GrenadeType::Bomb && by.grenadesThrown < MatchRules::maxGrenades);
  if (!isPossible || !AreNear(by.body.at, grenade.from, tolerance)) return;
  ++by.grenadesThrown;
  const float reach = std::min(glm::length(grenade.velocity), maxSpeed) * MatchRules::grenadeFuse + tolerance;
  by.grenades.push_back({grenade.from, reach, state.Now()});
}

// Clients let a grenade fly when the server reports the throw, so its explosion always comes later, however bad the
// connection is.
bool DamageSystem::HasThrown(Fighter& by, const BombReq& burst) const {
  constexpr double clockTolerance = .5;
  const bool isEvent = state.Mode() == EGameModeType::MODETYPE_EVENT;  // some explode on impact
  const double minElapsed = isEvent ? 0 : MatchRules::grenadeFuse - clockTolerance;
  const auto thrown = std::find_if(by.grenades.begin(), by.grenades.end(), [&](const Fighter::Grenade& one) {
    const double elapsed = state.Now() - one.thrownAt;
    return elapsed >= minElapsed && elapsed < MatchRules::grenadeFuse + maxDelay &&
           glm::distance(one.from, burst.at) < one.reach;
  });
  if (thrown == by.grenades.end()) return false;
  by.grenades.erase(thrown);
  return true;
}

int DamageSystem::MaxDamage(const Fighter& by, const BombReq& burst, uint16_t victim) const {
  const Fighter* target = state.Find(victim);
  const auto isNear = [&](glm::vec3 at) {
    return glm::distance(at + middle, burst.at) < MatchRules::maxEventExplosionRadius + tolerance;
  };
  const bool isPossible = target && AreNear(by.body.at, burst.at, throwReach) && HasBeen(*target, isNear);
  return isPossible ? int(MatchRules::maxEventExplosionRadius * MatchRules::explosionDamagePerMetre) : 0;
}

int DamageSystem::ApplyDamage(const KillInfoAck& kill, int damage, Kills& kills) const {
  Fighter* victim = state.Find(kill.dead);
  if (!victim) return 0;
  const bool counts = state.phase == MatchState::Phase::Fight && victim->hasCharacter && victim->health > 0 &&
                      damage > 0 && state.Now() >= victim->protectedUntil;
  if (!counts) return victim->health;
  victim->health = std::max(victim->health - std::min(damage, Fighter::fullHealth), 0);
  victim->healthRepeatsLeft = RepeatedMessage::maxRepeats;
  if (victim->health == 0) kills.push_back(kill);
  else if (victim->bot) victim->bot->OnHit(kill.killer);
  return victim->health;
}

DamageSystem::Kills DamageSystem::Apply(Fighter& by, const FireReq& shot) {
  const WeaponRow* weapon = WeaponOf(by, shot);
  if (!weapon) return {};
  const bool isGun = weapon->group != WeaponGroup::Knife && weapon->shotsAMinute > 0;
  if (!by.secondsOfShooting.Spend(isGun ? 60. / weapon->shotsAMinute : .7, state.Now())) return {};
  Kills kills;
  FireAck answer{shot};
  for (ShotHit& hit : answer.hits) {
    if (!hit.victim) continue;
    const int damage = std::min(hit.damage, MaxDamage(by, *weapon, hit));
    hit.healthLeft = ApplyDamage({by.user, hit.victim, shot.weapon, hit.head}, damage, kills);
  }
  state.TellAll(answer);
  return kills;
}

DamageSystem::Kills DamageSystem::Apply(Fighter& by, const BombReq& burst) {
  const bool hurts = (burst.type == int32_t(GrenadeType::Bomb) || !burst.victims.empty()) && HasThrown(by, burst);
  Kills kills;
  BombAck answer{burst.user, burst.type, burst.victims, {}, burst.weapon, burst.effect, burst.at};
  for (size_t i = 0; i < burst.victims.size(); ++i) {
    const int damage = hurts ? std::min(burst.damage[i], MaxDamage(by, burst, burst.victims[i])) : 0;
    answer.healthLeft.push_back(ApplyDamage({by.user, burst.victims[i], burst.weapon}, damage, kills));
  }
  state.TellAll(answer);
  return kills;
}

DamageSystem::Kills DamageSystem::Apply(const Fighter& by, const DamageReq& poison) {
  Fighter* victim = state.Find(poison.victim);
  const bool isPossible = state.Mode() == EGameModeType::MODETYPE_EVENT && poison.damage <= MatchRules::poisonDamage;
  if (!isPossible || !victim || !victim->poisonings.Spend(1, state.Now())) return {};
  Kills kills;
  const int healthLeft = ApplyDamage({by.user, poison.victim, poison.weapon}, poison.damage, kills);
  state.TellAll(DamageAck{poison.user, poison.victim, healthLeft, poison.weapon});
  return kills;
}

}  // namespace servers
