#pragma once
#include "engine/render/models/renderer.h"
#include "game/engine.h"

// Dresses the first-person arms like the body of their owner.
struct Sleeves : Component {
  std::vector<Ref<ModelRenderer>> worn;  // each named after a part of the body

  void Created() override;
  void Started() override;
};
