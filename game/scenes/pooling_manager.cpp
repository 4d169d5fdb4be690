#include "game/scenes/pooling_manager.h"

COMPONENT(PoolingManager, Component)

void PoolingManager::PreLoad() {
  IsLoad = true;
  for (const std::string& path : Content::List("Effect", Template::endings)) {
    auto source = Template::Load(path);
    if (!source || !source->RootType() || !source->RootType()->Is(TypeOf<::Pooling>())) continue;
    Effect.Prepare(path.substr(path.rfind('/') + 1));
  }
  IsLoad = false;
}
void PoolingManager::ClearAll() {
  for (Pool* pool : std::initializer_list<Pool*>{&Effect, &Character, &Pooling, &Weapon, &InGameObject}) pool->Clear();
}
