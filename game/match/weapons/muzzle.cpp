#include "game/match/weapons/muzzle.h"

#include "engine/render/scene/camera.h"
#include "game/match/bodies/angles.h"
#include "game/match/bodies/character.h"

namespace {
constexpr float earshot = 60;                     // metres
constexpr float varies = .025f;                   // random change of pitch; otherwise a burst sounds mechanical
constexpr float flashSeen = 15, flashAngle = 65;  // visible within these metres, or degrees from the view direction
constexpr float grows = 12, largest = 2.5f;       // metres from which flashes are enlarged; max scale
constexpr float shortest = 4, farthest = 100;     // length of a tracer in metres
constexpr size_t mostStreaks = 3;                 // max tracers per shot
constexpr float handsDepth = .8f;                 // makes up for the narrower camera that draws the player's own hands

// Enlarges distant flashes, so that players can find the shooter.
float GrownBy(const Object& muzzle) {
  const Ref<Camera> eyes = Camera::Main();
  const float way = eyes ? glm::distance(muzzle.Position(), eyes->object().Position()) : 0;
  return std::clamp(way / grows, 1.f, largest);
}
bool IsSeen(const Object& muzzle) {
  const Ref<Camera> eyes = Camera::Main();
  if (!eyes) return true;
  const glm::vec3 way = muzzle.Position() - eyes->object().Position();
  return glm::length(way) <= flashSeen || AngleBetween(eyes->object().Forward(), way) <= flashAngle;
}
const char* FlashOf(const Weapon& weapon) {
  if (!weapon.Owner->IsMine) return weapon.isWaterGun ? "MuzzleFlash_3rd_water" : "MuzzleFlash_3rd";
  if (weapon.isWaterGun) return "MuzzleFlash_1st_water";
  const bool slim = weapon._Data._Group == Weapon::Group::SMG || weapon._Data._Group == Weapon::Group::Rifle;
  return slim ? "MuzzleFlash_1st" : "MuzzleFlash_1st_01";
}
}  // namespace

void Muzzle::Flash(const Weapon& weapon, Object& muzzle) {
  const char* name = IsSeen(muzzle) ? FlashOf(weapon) : "Sound3D";
  const Ref<Effect> flash = Effect::Show(name, muzzle.Position(), muzzle.Forward(), weapon._Data.SoundAttack);
  if (!flash) return;
  flash->object().SetLocalScale(muzzle.LocalScale() * GrownBy(muzzle));  // each weapon has its own size of flash
  flash->SetDistance(earshot);
  flash->SetSpeed(Random::Between(1 - varies, 1 + varies));
}

// Tracers end where the bullets hit.
void Muzzle::Trace(Object& muzzle, const std::vector<ShotHit>& hits, bool mine) {
  glm::vec3 from = muzzle.Position();
  if (const Ref<Camera> eyes = Camera::Main(); mine && eyes)
    from = glm::mix(eyes->object().Position(), from, handsDepth);
  for (size_t i = 0; i < std::min(hits.size(), mostStreaks); ++i) {
    const ShotHit& hit = hits[i];
    const glm::vec3 way = (hit.normal == glm::vec3(0) ? from + hit.direction * farthest : hit.point) - from;
    if (const float far = glm::length(way); !(far >= shortest && far < 2 * farthest)) continue;  // also skips NaN
    const Ref<Effect> streak = Effect::Show("Tracer", from, way);
    const Ref<ParticleSystem> light = streak ? streak->object().GetBelow<ParticleSystem>() : nullptr;
    if (light) light->lifetime = glm::length(way) / light->speed;
  }
}
