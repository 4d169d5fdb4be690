#pragma once
#include "game/scenes/pooling.h"

// What bodies and weapons have in common: renderers whose layer and material change as a whole.
struct PersonModel : Pooling {
  static inline uint32_t AttackLayer = 0, ObjectLayer = 0, AllLayer = 0;  // masks for rays: bodies, what stands, both

  void ChangeLayer(Layer layer) { object().SetLayer(int(layer), true); }
  void MaterialOrigin() {}
  void MaterialInvisible() {}  // only its shadow is seen
  void ChangeShader(bool /*seenThroughWalls*/) {}
};
