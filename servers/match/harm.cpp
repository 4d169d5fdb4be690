#include "servers/match/harm.h"

#include <algorithm>

#include "messages/match_rules.h"
#include "servers/match/claims.h"

namespace servers {

namespace {

constexpr glm::vec3 middle(0, 1, 0), eyes(0, 1.5f, 0);  // metres above a character's position
constexpr float tolerance = 3;                          // metres, for bad connections
constexpr float throwReach = 60;
constexpr double secondsLate = 5;  // for bad connections

}  // namespace

const WeaponRow* Harm::WeaponOf(const Fighter& fighter, const FireReq& shot) const {
  const WeaponRow* weapon = battle.server.shared.goods.FindNamedWeapon(shot.weapon);
  const bool canBe = weapon && fighter.health > 0 && fighter.weapons.contains(weapon->name) &&
                     shot.hits.size() <= PelletsOf(weapon->group);
  return canBe ? weapon : nullptr;
}

int Harm::MostDamage(const Fighter& by, const WeaponRow& weapon, const ShotHit& hit) const {
  const Fighter* hurt = battle.Find(hit.victim);
  const float reach = weapon.group == WeaponGroup::Knife ? MatchRules::bladeReach : MatchRules::gunReach;
  if (!hurt || !AreNear(by.body.at, hurt->body.at, reach) || !CanHaveSeen(by, *hurt, hit)) return 0;
  return weapon.damage * (weapon.group == WeaponGroup::Sniper ? 2 : 1);
}

// Clients show other players where they were a moment ago, or several seconds ago on a bad connection. After a longer
// silence they report that the connection is lost.
template <class Fits>
bool Harm::HasBeen(const Fighter& fighter, Fits fits) const {
  constexpr double longestDelay = 6;
  return fighter.trail.HasAnySince(battle.Now() - longestDelay, fits);
}

// On the shooter's client, a straight line hit the victim and nothing before.
bool Harm::CanHaveSeen(const Fighter& by, const Fighter& victim, const ShotHit& hit) const {
  constexpr float further = 1.5f;  // metres that the shooter may have moved since their last message
  if (!by.isClient) return true;   // bots only shoot at enemies that they see
  const auto isThere = [&](glm::vec3 at) { return glm::distance(at + middle, hit.point) < tolerance; };
  return HasBeen(victim, isThere) && HasBeen(by, [&](glm::vec3 at) {
           const float far = glm::dot(hit.point - at - eyes, hit.direction);
           const glm::vec3 from = hit.point - hit.direction * std::max(far, 0.f);
           return glm::distance(from, at + eyes) < tolerance &&
                  !battle.ways.IsWallBetween(from + hit.direction * std::clamp(far, 0.f, further), hit.point);
         });
}

void Harm::NoteThrow(Fighter& by, const ThrowGrenadeReq& grenade) const {
  constexpr float fastest = 45;  // metres per second
  std::erase_if(by.grenades, [&](const Fighter::Grenade& one) {
    return battle.Now() > one.thrownAt + MatchRules::fuse + secondsLate;
  });
  const bool isEvent = battle.Mode() == EGameModeType::MODETYPE_EVENT;
  const bool canBe = isEvent || (grenade.type == GrenadeType::Bomb && by.grenadesThrown < MatchRules::grenadesCarried);
  if (!canBe || !AreNear(by.body.at, grenade.from, tolerance)) return;
  ++by.grenadesThrown;
  const float reach = std::min(glm::length(grenade.velocity), fastest) * MatchRules::fuse + tolerance;
  by.grenades.push_back({grenade.from, reach, battle.Now()});
}

// Clients let a grenade fly when the server reports the throw, so its explosion always comes later, however bad the
// connection is.
bool Harm::HasThrown(Fighter& by, const BombReq& burst) const {
  constexpr double clocksDiffer = .5;
  const bool isEvent = battle.Mode() == EGameModeType::MODETYPE_EVENT;  // some explode on impact
  const double soonest = isEvent ? 0 : MatchRules::fuse - clocksDiffer;
  const auto thrown = std::find_if(by.grenades.begin(), by.grenades.end(), [&](const Fighter::Grenade& one) {
    const double burnt = battle.Now() - one.thrownAt;
    return burnt >= soonest && burnt < MatchRules::fuse + secondsLate && glm::distance(one.from, burst.at) < one.reach;
  });
  if (thrown == by.grenades.end()) return false;
  by.grenades.erase(thrown);
  return true;
}

int Harm::MostDamage(const Fighter& by, const BombReq& burst, uint16_t victim) const {
  const Fighter* hurt = battle.Find(victim);
  const auto isNear = [&](glm::vec3 at) {
    return glm::distance(at + middle, burst.at) < MatchRules::monkeyReach + tolerance;
  };
  const bool canBe = hurt && AreNear(by.body.at, burst.at, throwReach) && HasBeen(*hurt, isNear);
  return canBe ? int(MatchRules::monkeyReach * MatchRules::burstHarm) : 0;
}

int Harm::Hurt(const KillInfoAck& news, int damage, Fallen& fallen) const {
  Fighter* victim = battle.Find(news.dead);
  if (!victim) return 0;
  const bool counts = battle.phase == Battle::Phase::Fight && victim->takesPart && victim->health > 0 && damage > 0 &&
                      battle.Now() >= victim->safeUntil;
  if (!counts) return victim->health;
  victim->health = std::max(victim->health - std::min(damage, Fighter::wholeHealth), 0);
  victim->healthTimesLeft = News::mostTimes;
  if (victim->health == 0) fallen.push_back(news);
  else if (victim->bot) victim->bot->FeelShot(news.killer);
  return victim->health;
}

Harm::Fallen Harm::Judge(Fighter& by, const FireReq& shot) {
  const WeaponRow* weapon = WeaponOf(by, shot);
  if (!weapon) return {};
  const bool isGun = weapon->group != WeaponGroup::Knife && weapon->shotsAMinute > 0;
  if (!by.secondsOfShooting.Spend(isGun ? 60. / weapon->shotsAMinute : .7, battle.Now())) return {};
  Fallen fallen;
  FireAck answer{shot};
  for (ShotHit& hit : answer.hits) {
    if (!hit.victim) continue;
    const int damage = std::min(hit.damage, MostDamage(by, *weapon, hit));
    hit.healthLeft = Hurt({by.user, hit.victim, shot.weapon, hit.head}, damage, fallen);
  }
  battle.TellAll(answer);
  return fallen;
}

Harm::Fallen Harm::Judge(Fighter& by, const BombReq& burst) {
  const bool hurts = (burst.type == int32_t(GrenadeType::Bomb) || !burst.victims.empty()) && HasThrown(by, burst);
  Fallen fallen;
  BombAck answer{burst.user, burst.type, burst.victims, {}, burst.weapon, burst.effect, burst.at};
  for (size_t i = 0; i < burst.victims.size(); ++i) {
    const int damage = hurts ? std::min(burst.damage[i], MostDamage(by, burst, burst.victims[i])) : 0;
    answer.healthLeft.push_back(Hurt({by.user, burst.victims[i], burst.weapon}, damage, fallen));
  }
  battle.TellAll(answer);
  return fallen;
}

Harm::Fallen Harm::Judge(const Fighter& by, const DamageReq& poison) {
  Fighter* victim = battle.Find(poison.victim);
  const bool canBe = battle.Mode() == EGameModeType::MODETYPE_EVENT && poison.damage <= MatchRules::poison;
  if (!canBe || !victim || !victim->poisonings.Spend(1, battle.Now())) return {};
  Fallen fallen;
  const int healthLeft = Hurt({by.user, poison.victim, poison.weapon}, poison.damage, fallen);
  battle.TellAll(DamageAck{poison.user, poison.victim, healthLeft, poison.weapon});
  return fallen;
}

}  // namespace servers
