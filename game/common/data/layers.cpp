/*
 * Registers the layer names and the shadowless FirstPerson layer with the engine during static
 * initialization.
 */
#include "game/common/data/layers.h"

#include "engine/core/layers.h"
#include "engine/render/scene/drawing.h"

[[maybe_unused]] static const bool registered = [] {
  engine::Layers::names = &TableOf(Layer{});
  engine::Drawing::shadowless = MaskOf({Layer::FirstPerson});
  return true;
}();
