#pragma once
#include "engine/render/models/renderer.h"
#include "game/match/pooling/pooling.h"

// Base of characters and weapons: changes the layer and material of all their renderers together.
struct PersonModel : Pooling {
  static constexpr uint32_t ObjectLayer =
      MaskOf({Layer::Ground, Layer::Wood, Layer::Metal, Layer::Sea, Layer::Stone, Layer::Glass});
  static constexpr uint32_t AttackLayer = ObjectLayer | MaskOf({Layer::Default});  // Default: other players

  void OnAwake() override;

  void ChangeLayer(Layer to) { object().SetLayer(int(to), true); }
  void RenderEnable(bool on);
  void MaterialOrigin() { Wear(nullptr); }
  void MaterialInvisible();  // only the shadow stays visible
  void ChangeShader(bool seenThroughWalls);

 protected:
  virtual void Wear(const Asset<Material>& material);  // null = the original materials
};
