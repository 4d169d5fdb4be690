#include "game/match/weapons/muzzle.h"

#include "engine/render/scene/camera.h"
#include "game/match/characters/angles.h"
#include "game/match/characters/character.h"

namespace {
constexpr float earshot = 60;                         // metres
constexpr float pitchVariation = .025f;               // random; otherwise a burst sounds mechanical
constexpr float flashDistance = 15, flashAngle = 65;  // visible within these metres, or degrees from the view direction
constexpr float enlargeDistance = 12, maxScale = 2.5f;  // metres; flashes farther away are enlarged
constexpr float minLength = 4, maxLength = 100;         // length of a tracer in metres
constexpr size_t maxTracers = 3;                        // per shot
constexpr float handsDepth = .8f;  // makes up for the narrower camera that draws the hands in first person

// Enlarges distant flashes, so that players can find the shooter.
float DistanceScale(const Object& muzzle) {
  const Ref<Camera> camera = Camera::Main();
  const float metres = camera ? glm::distance(muzzle.Position(), camera->object().Position()) : 0;
  return std::clamp(metres / enlargeDistance, 1.f, maxScale);
}
bool IsSeen(const Object& muzzle) {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return true;
  const glm::vec3 offset = muzzle.Position() - camera->object().Position();
  return glm::length(offset) <= flashDistance || AngleBetween(camera->object().Forward(), offset) <= flashAngle;
}
// Of the player's own weapon, or of the one that a spectator sees.
bool IsInFirstPerson(const Object& muzzle) { return muzzle.Layer() == int(Layer::FirstPerson); }
const char* FlashOf(const Weapon& weapon, const Object& muzzle) {
  if (!IsInFirstPerson(muzzle)) return weapon.isWaterGun ? "MuzzleFlash_3rd_water" : "MuzzleFlash_3rd";
  if (weapon.isWaterGun) return "MuzzleFlash_1st_water";
  const bool slim = weapon._Data._Group == Weapon::Group::SMG || weapon._Data._Group == Weapon::Group::Rifle;
  return slim ? "MuzzleFlash_1st" : "MuzzleFlash_1st_01";
}
}  // namespace

void Muzzle::Flash(const Weapon& weapon, Object& muzzle) {
  const char* name = IsSeen(muzzle) ? FlashOf(weapon, muzzle) : "Sound3D";
  const Ref<Effect> flash = Effect::Show(name, muzzle.Position(), muzzle.Forward(), weapon._Data.SoundAttack);
  if (!flash) return;
  flash->object().SetLocalScale(muzzle.LocalScale() * DistanceScale(muzzle));  // each weapon has its own size of flash
  flash->SetDistance(earshot);
  flash->SetSpeed(Random::Between(1 - pitchVariation, 1 + pitchVariation));
}

// Tracers end where the bullets hit.
void Muzzle::Trace(Object& muzzle, const std::vector<ShotHit>& hits) {
  glm::vec3 from = muzzle.Position();
  if (const Ref<Camera> camera = Camera::Main(); camera && IsInFirstPerson(muzzle))
    from = glm::mix(camera->object().Position(), from, handsDepth);
  for (size_t i = 0; i < std::min(hits.size(), maxTracers); ++i) {
    const ShotHit& hit = hits[i];
    const glm::vec3 path = (hit.normal == glm::vec3(0) ? from + hit.direction * maxLength : hit.point) - from;
    if (const float distance = glm::length(path); !(distance >= minLength && distance < 2 * maxLength))
      continue;  // also skips NaN
    const Ref<Effect> tracer = Effect::Show("Tracer", from, path);
    const Ref<ParticleSystem> light = tracer ? tracer->object().GetInDescendants<ParticleSystem>() : nullptr;
    if (light) light->lifetime = glm::length(path) / light->speed;
  }
}
