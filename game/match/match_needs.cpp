#include "game/match/match_needs.h"

#include "game/effects/effect.h"
#include "game/match/pooling_manager.h"
#include "game/ui/ui_manager.h"

Steps MatchNeeds() {
  Steps steps = Effect::ReadSounds();
  for (auto& step : PoolingManager::PreLoad()) steps.push_back(std::move(step));
  for (const eUItype screen : {eUItype::AttackedUI, eUItype::ResponUI})
    steps.push_back([screen] { UIManager::GetUI(screen, true); });
  return steps;
}
