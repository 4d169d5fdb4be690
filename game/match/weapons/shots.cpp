/*
 * Finds what shots hit on the shooter's client and applies the results that come back. Send traces
 * each ray, works out the damage, shows the impacts at once and reports the hits. Apply later
 * takes the hits of the reply, in which healthLeft tells whether a character was struck, and
 * passes them on to the victims. FindEnemy is separate: it traces the line of aim without firing
 * and changes nothing.
 */
#include "game/match/weapons/shots.h"

#include <algorithm>

#include "engine/physics/physics.h"
#include "engine/render/scene/camera.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/character.h"
#include "game/match/characters/fight_events.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/decals.h"
#include "messages/smoke.h"

namespace {
constexpr float maxMarkDistance = 25;  // metres from the camera; other players' shots leave no marks beyond

// Works out the damage to report without applying it; the victim's health changes in ApplyHit. A
// sniper's head shot doubles the base damage before the hitbox is taken into account, and each
// sniper hit then gets 10% more, rounded down. A dead victim is still reported, but with no
// damage. The hit also counts in the shooter's statistics.
void Wound(const Weapon& weapon, const HitBox& box, Character& victim, ShotHit& hit) {
  const bool sniper = weapon._Data._Group == Weapon::Group::Sniper, head = hit.head;
  hit.victim = victim.Id;
  hit.damage = box.CalculateDamage(weapon._Data.Damage * (sniper && head ? 2 : 1));
  if (sniper) hit.damage = int(float(hit.damage) * 1.1f);
  if (victim.Status.IsDeath()) hit.damage = 0;
  auto& profile = weapon.Owner->Status.Profile;
  profile.HitHeadBody += head || box.Part_ == HitBox::Part::Body;
  ++profile.HitAll;
}

ShotHit Trace(const Weapon& weapon, const PlayerCamera::AimRay& ray, float range) {
  ShotHit hit;
  hit.direction = ray.direction;
  const auto rayHit = Physics::Raycast(ray.origin, ray.direction, range, PersonModel::AttackLayer);
  // A miss keeps the direction alone. It is still part of the report.
  if (!rayHit) return hit;
  hit.point = rayHit->point;
  hit.normal = rayHit->normal;
  hit.hitBox = rayHit->object().name;
  hit.layer = rayHit->object().Layer();
  if (const Ref<HitBox> box = rayHit->object().Get<HitBox>()) {
    hit.head = box->Part_ == HitBox::Part::Head;
    auto* victim = dynamic_cast<Character*>(box->Owner.get());
    // Teammates and invincible characters stop the shot but aren't entered as victims.
    if (victim && !victim->Status.Current.Invincibility && Character::IsEnemy(*weapon.Owner, *victim))
      Wound(weapon, *box, *victim, hit);
  }
  Decals::ShowImpact(weapon, hit);
  return hit;
}

// In training the reply contains the damage, otherwise the remaining health.
void ApplyHit(const Weapon& weapon, const ShotHit& hit, const std::string& shotWeapon, Character& victim) {
  // The reported health is taken over as it is. In training the damage has to go through the
  // hitbox instead, which is found by the name that Trace stored.
  if (!Util::IsTraining()) return victim.NormalDamage(hit.healthLeft, hit.direction, weapon.Owner);
  Ref<HitBox> box;
  victim.object().Each<HitBox>([&](HitBox& candidate) {
    if (!box && candidate.object().name == hit.hitBox) box = &candidate;
  });
  if (box) box->Damage(hit.damage, hit.direction, weapon.Owner, shotWeapon);
}

// Usually nobody is near the line. Checking that first saves updating the hitboxes for a raycast.
bool IsNear(const PlayerCamera::AimRay& aim, const Character& who) {
  constexpr float radius = 1.5f;  // from the middle of a body to its farthest point; metres
  const glm::vec3 offset = who.object().Position() + glm::vec3(0, 1, 0) - aim.origin;
  // Distance to the nearest point of the ray, whose direction must have length 1. The maximum
  // keeps that point from lying behind the origin: somebody 10 metres ahead and 1 metre aside is
  // near, somebody 2 metres behind isn't.
  return glm::distance(offset, aim.direction * std::max(glm::dot(offset, aim.direction), 0.f)) < radius;
}
}  // namespace

Character* Shots::FindEnemy(const Character& shooter, float range) {
  const PlayerCamera::AimRay aim = shooter._PlayerCamera->GetRay();
  if (!PoolingManager::Character.First([&](const Character& who) { return &who != &shooter && IsNear(aim, who); }))
    return nullptr;
  // The first thing hit decides, so an enemy behind a wall or a teammate isn't found.
  const auto rayHit = Physics::Raycast(aim.origin, aim.direction, range, PersonModel::AttackLayer);
  const Ref<HitBox> box = rayHit ? rayHit->object().Get<HitBox>() : nullptr;
  auto* who = box ? dynamic_cast<Character*>(box->Owner.get()) : nullptr;
  if (!who || who->Status.IsDeath() || !Character::IsEnemy(shooter, *who)) return nullptr;
  // Smoke is looked up among the pooled effects and tested against the line from the eye to the
  // hit point. This comes last, when an enemy is already certain.
  const bool isHidden = bool(PoolingManager::Effect.First([&](const Effect& one) {
    return SameIgnoringCase(one.object().name, "Smoke") &&
           SmokeBlocksView(one.object().Position(), aim.origin, rayHit->point);
  }));
  return isHidden ? nullptr : who;
}

// The result is shared by all weapons and overwritten by the next call, so copy it to keep it.
const std::vector<ShotHit>& Shots::Send(Weapon& weapon, std::span<const PlayerCamera::AimRay> rays, float range) {
  static std::vector<ShotHit> hits;  // static to reuse its memory
  hits.clear();
  for (const PlayerCamera::AimRay& ray : rays) hits.push_back(Trace(weapon, ray, range));
  // One hit signal per call, even if several rays strike. The first that struck a victim decides
  // whether it counts as a head shot.
  const auto struck = std::find_if(hits.begin(), hits.end(), [](const ShotHit& hit) { return hit.victim != 0; });
  if (struck != hits.end()) FightEvents::hit(struck->head);
  InGameSend::Fire(hits, weapon.OriginName);
  return hits;
}

void Shots::Apply(const Weapon& weapon, const std::vector<ShotHit>& hits, const std::string& shotWeapon) {
  // The shooter's client has already shown its marks in Trace, so its camera stays null here and
  // they aren't drawn twice.
  const Ref<Camera> camera = weapon.Owner->IsMine ? nullptr : Camera::Main();
  for (const ShotHit& hit : hits) {
    // -1 means that no character was hit. Other hits are dropped if the victim can no longer be
    // found.
    if (hit.healthLeft == -1) {
      if (camera && glm::distance(hit.point, camera->object().Position()) < maxMarkDistance)
        Decals::ShowImpact(weapon, hit);
    } else if (const Ref<Character> victim = Character::Find(hit.victim)) {
      ApplyHit(weapon, hit, shotWeapon, *victim);
      Decals::Wound(weapon, hit, *victim);
    }
  }
}
