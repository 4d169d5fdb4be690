#include "game/match/pooling_manager.h"

#include "game/data/game_optione.h"
#include "game/scenes/load_scene_manager.h"
#include "game/weapons/projectile_grenade.h"

COMPONENT(PoolingManager, Component)

static void Prepare(Pool& pool, const Type& kind, const std::string& path) {
  auto source = Template::Load(path);
  if (!source || !source->RootType() || !source->RootType()->Is(kind)) return;
  PoolingManager::IsLoad = true;
  pool.Prepare(path.substr(path.rfind('/') + 1));
  PoolingManager::IsLoad = false;
}
void PoolingManager::Created() { LoadSceneManager::leaving.Add(this, ClearAll); }
Steps PoolingManager::PreLoad() {
  Steps steps;
  for (const std::string& path : Content::List("Effect", Template::endings))
    steps.push_back([path] { Prepare(Effect, TypeOf<::Pooling>(), path); });
  for (const std::string& path : Content::List("Pooling", Template::endings))
    steps.push_back([path] { Prepare(Pooling, TypeOf<ProjectileGrenade>(), path); });
  return steps;
}
void PoolingManager::ClearAll() {
  for (Pool* pool : std::initializer_list<Pool*>{&Effect, &Character, &Pooling, &Weapon, &InGameObject}) pool->Clear();
}
void PoolingManager::SetShader(Object& of) {
  of.Each<ModelRenderer>([](ModelRenderer& r) { r.plain = Game_Optione::GetIsOptimizeMode(); });
}
