#include "game/scenes/pooling_manager.h"

#include <set>

COMPONENT(PoolingManager, Component)

void PoolingManager::PreLoad() {
  static const std::set<std::string_view> frequent = {
      "DecalGun0",         "DecalGun1",         "DecalGun2",        "DecalMelee",        "DecalMetalGun0",   "DecalMetalGun1",
      "DecalMetalGun2",    "DecalMetalMelee",   "Sound3D",          "spps_glass_impact", "spps_land_impact", "spps_metal_Impact",
      "spps_stone_impact", "spps_water_impact", "spps_wood_impact", "Cartridge",         "CartridgeBig"};
  IsLoad = true;
  for (const std::string& path : Content::List("Effect", Template::endings)) {
    auto source = Template::Load(path);
    if (!source || !source->RootType() || !source->RootType()->Is(TypeOf<::Pooling>())) continue;
    const std::string name = path.substr(path.rfind('/') + 1);
    Effect.Prepare(name, frequent.contains(name) ? 15 : 1);
  }
  IsLoad = false;
}
void PoolingManager::ClearAll() {
  for (Pool* pool : std::initializer_list<Pool*>{&Effect, &Character, &Pooling, &Weapon, &InGameObject}) pool->Clear();
}
