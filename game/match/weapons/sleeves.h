#pragma once
#include "engine/render/models/renderer.h"
#include "game/engine.h"

// The arms before the player's eyes wear what their owner's body does.
struct Sleeves : Component {
  std::vector<Ref<ModelRenderer>> worn;  // named like the parts of the body

  void Created() override;
  void Started() override;
};
