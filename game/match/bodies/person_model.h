#pragma once
#include "engine/render/models/renderer.h"
#include "game/match/pooling/pooling.h"

// What bodies and weapons have in common: renderers whose layer and material change as a whole.
struct PersonModel : Pooling {
  static constexpr uint32_t ObjectLayer =
      MaskOf({Layer::Ground, Layer::Wood, Layer::Metal, Layer::Sea, Layer::Stone, Layer::Glass});
  static constexpr uint32_t AttackLayer = ObjectLayer | MaskOf({Layer::Default});  // others' bodies are on this one
  static constexpr uint32_t AllLayer = AttackLayer | MaskOf({Layer::Mine});

  void OnAwake() override;

  void ChangeLayer(Layer to) { object().SetLayer(int(to), true); }
  void RenderEnable(bool on);
  void MaterialOrigin() { Wear(nullptr); }
  void MaterialInvisible();  // only its shadow is seen
  void ChangeShader(bool seenThroughWalls);

 protected:
  virtual void Wear(const Asset<Material>& material);  // none: its own
};
