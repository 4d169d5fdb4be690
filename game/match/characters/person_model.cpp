/*
 * Applies visibility and materials to all renderers that Each finds on the object. The changes of
 * material all go through the virtual Wear and replace one another, so the last call decides.
 */
#include "game/match/characters/person_model.h"

#include "game/match/pooling/pooling_manager.h"

COMPONENT(PersonModel, Pooling)

void PersonModel::OnAwake() { PoolingManager::SetShader(object()); }
void PersonModel::RenderEnable(bool on) {
  object().Each<Renderer>([on](Renderer& r) { r.Enable(on); });
}
void PersonModel::Wear(const Asset<Material>& material) {
  object().Each<Renderer>([&](Renderer& r) { r.material = material; });
}
void PersonModel::MaterialInvisible() { Wear(AssetCache::Load<Material>("Material/InvisibleShadowCaster")); }
void PersonModel::ChangeShader(bool seenThroughWalls) {
  Wear(seenThroughWalls ? AssetCache::Load<Material>("Material/AlwaysVisible") : nullptr);
}
