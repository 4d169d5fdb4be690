#pragma once
#include "model.h"
#include "solids.h"

namespace engine {

constexpr float centimetre = .01f;  // in which models are written

// What is drawn of these triangles. The model's bones, those that are worn, its unit and its size are known by then.
ModelMesh MeshOf(const std::vector<SolidVertex>& triangles, const Model& model);

}  // namespace engine
