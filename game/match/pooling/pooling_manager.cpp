#include "game/match/pooling/pooling_manager.h"

#include "engine/render/models/renderer.h"
#include "game/common/data/game_optione.h"
#include "game/common/scenes/load_scene_manager.h"

COMPONENT(PoolingManager, Component)

void PoolingManager::Created() { LoadSceneManager::leaving.Add(this, ClearAll); }
void PoolingManager::ClearAll() {
  for (Pool* pool : std::initializer_list<Pool*>{&Effect, &Character, &Pooling, &Weapon, &InGameObject}) pool->Clear();
}
void PoolingManager::SetShader(Object& of) {
  of.Each<ModelRenderer>([](ModelRenderer& r) { r.plain = Game_Optione::GetIsOptimizeMode(); });
}
