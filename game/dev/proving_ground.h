#pragma once
#include "game/dev/ground_cases.h"
#include "game/dev/ground_effects.h"

struct GroundFighter;

// A small map on which the engine shows what it can: ./play --scene proving_ground
struct ProvingGround : Component {
  Ref<GroundEffects> effects;
  Ref<GroundCases> cases;
  std::vector<Ref<GroundFighter>> fighters;
  std::vector<Ref<Object>> spots;  // where one can stand and walk to

  static ProvingGround& It();
  void Created() override;
  void Destroyed() override;
};
