#pragma once
#include "map_triangles.h"

namespace engine {

enum class Shading { None, Dynamic, Baked };  // None: only positions, for shadow maps

// Creates the mesh of a map, divided into chunks. Positions are multiples of `unit`.
ModelMesh MeshOf(const MapTriangles& triangles, float unit, Shading shading);

// Sets the ranges and bounds of the chunks. Returns false if they don't match the indices, as in a damaged file.
[[nodiscard]] bool MeasureChunks(ModelMesh& mesh, float unit);

}  // namespace engine
