#include "game/match/weapons/decals.h"

#include "engine/render/scene/camera.h"
#include "game/common/data/game_optione.h"
#include "game/match/characters/character.h"

namespace {
constexpr float earshot = 30, woundEarshot = 10;  // metres

// Effects on one layer: of shots, of shots in optimised mode, of blades.
struct LayerEffects {
  Layer layer;
  const char *shot, *simple, *cut;
};
constexpr LayerEffects marks[] = {{Layer::Ground, "spps_land_impact", "DecalGun0", "DecalMelee"},
                                  {Layer::Wood, "spps_wood_Impact", "DecalGun0", "DecalMelee"},
                                  {Layer::Metal, "spps_metal_Impact", "DecalMetalGun0", "DecalMetalMelee"},
                                  {Layer::Stone, "spps_stone_Impact", "DecalGun0", nullptr},
                                  {Layer::Glass, "spps_Glass_Impact", "DecalGun0", nullptr},
                                  {Layer::Sea, "spps_water_impact", nullptr, nullptr}};

const char* NameOf(const Weapon& weapon, int layer) {
  const bool cut = weapon._Data._Group == Weapon::Group::Knife;
  if (weapon.isWaterGun && !cut) return "Decal_wtaer_gun";
  for (const LayerEffects& effects : marks)
    if (int(effects.layer) == layer)
      return cut ? effects.cut : Game_Optione::GetIsOptimizeMode() ? effects.simple : effects.shot;
  return nullptr;
}
}  // namespace

void Decals::ShowImpact(const Weapon& weapon, const ShotHit& hit) {
  const char* name = hit.normal == glm::vec3(0) ? nullptr : NameOf(weapon, hit.layer);
  const Ref<Effect> mark =
      name ? Effect::Show(name, hit.point + hit.normal * Random::Between(.002f, .01f), hit.normal) : nullptr;
  if (!mark) return;
  mark->object().SetRotation(mark->object().Rotation() * RotationFromAngles({0, 0, Random::Between(0, 180)}));
  mark->SetDistance(earshot);
  const bool hasHole = hit.hitBox.find("(UnderEffect)") == std::string::npos;
  if (const Ref<Object> hole = mark->object().Find("Quad")) hole->SetActive(hasHole);
}

// True for the victim and for spectators who see through the victim's eyes. They only hear the hit: the effect would
// hide the enemy from them.
static bool ContainsCamera(const Character& body) {
  constexpr float radius = .5f;
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return false;
  const glm::vec3 offset = camera->object().Position() - body.object().Position();
  return std::hypot(offset.x, offset.z) < radius;
}
void Decals::Wound(const Weapon& weapon, const ShotHit& hit, const Character& victim) {
  static const Asset<Sound> sounds[] = {Effect::SoundNamed("hit2"), Effect::SoundNamed("hit3"),
                                        Effect::SoundNamed("hit4")};
  if (weapon.isWaterGun || Game_Optione::HitSoundValue != 1) return;
  const char* name = ContainsCamera(victim)              ? "Sound3D"
                     : Game_Optione::GetIsOptimizeMode() ? "AttackCharacter"
                                                         : "spps_body_impact";
  const Ref<Effect> wound = Effect::Show(name, hit.point, -hit.direction, sounds[Random::Below(3)]);
  if (wound) wound->SetDistance(woundEarshot);
}
