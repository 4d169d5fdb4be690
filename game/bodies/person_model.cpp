#include "game/bodies/person_model.h"

#include "game/pooling/pooling_manager.h"
#include "game/weapons/gun_dual.h"

COMPONENT(PersonModel, Pooling)

void PersonModel::OnAwake() { PoolingManager::SetShader(object()); }
void PersonModel::RenderEnable(bool on) {
  object().Each<Renderer>([on](Renderer& r) { r.Enable(on); });
}
void PersonModel::Wear(const Asset<Material>& material) {
  const auto wear = [&](Renderer& r) { r.material = material; };
  object().Each<Renderer>(wear);
  if (const auto* pair = dynamic_cast<GunDual*>(this); pair && pair->Left) pair->Left->Each<Renderer>(wear);
}
void PersonModel::MaterialInvisible() { Wear(AssetCache::Load<Material>("Material/InvisibleShadowCaster")); }
void PersonModel::ChangeShader(bool seenThroughWalls) {
  Wear(seenThroughWalls ? AssetCache::Load<Material>("Material/AlwaysVisible") : nullptr);
}
