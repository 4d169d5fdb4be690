#pragma once
#include "model.h"
#include "solids.h"

namespace engine {

constexpr float centimetre = .01f;  // the unit of model files

// Bits of ModelVertex::flags.
struct VertexFlags {
  static constexpr uint8_t teamColour = 1, glows = 2, translucent = 4;
};

// Creates the mesh of these triangles. Needs the model's bones, used bones, unit and size.
ModelMesh MeshOf(const std::vector<SolidVertex>& triangles, const Model& model);

}  // namespace engine
