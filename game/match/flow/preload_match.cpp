#include "game/match/flow/preload_match.h"

#include "game/common/ui/ui_manager.h"
#include "game/match/effects/effect.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/projectile_grenade.h"

struct AttackedUI;
struct ResponUI;

static void Prepare(Pool& pool, const Type& kind, const std::string& path) {
  auto source = Template::Load(path);
  if (!source || !source->RootType() || !source->RootType()->Is(kind)) return;
  PoolingManager::IsLoad = true;
  pool.Prepare(path.substr(path.rfind('/') + 1));
  PoolingManager::IsLoad = false;
}
// Effects and projectiles, one kind per step.
static void FillPools(Steps& steps) {
  for (const std::string& path : Content::List("Effect", Template::endings))
    steps.push_back([path] { Prepare(PoolingManager::Effect, TypeOf<Pooling>(), path); });
  for (const std::string& path : Content::List("Pooling", Template::endings))
    steps.push_back([path] { Prepare(PoolingManager::Pooling, TypeOf<ProjectileGrenade>(), path); });
}

Steps PreloadMatch() {
  Steps steps = Effect::PreloadSounds();
  FillPools(steps);
  steps.push_back([] { UIManager::GetUI(ScreenOf<AttackedUI>(), true); });
  steps.push_back([] { UIManager::GetUI(ScreenOf<ResponUI>(), true); });
  return steps;
}
