#pragma once
#include "map_triangles.h"

namespace engine {

// Creates the mesh of a map, divided into cells. Positions are multiples of `unit`.
enum class Looks { None, Painted, Lit };  // None: for shadows only
ModelMesh MeshOf(const MapTriangles& faces, float unit, Looks looks);

// Sets the ranges and bounds of the chunks. Returns false if they don't match the indices, as in a damaged file.
[[nodiscard]] bool MeasureChunks(ModelMesh& mesh, float unit);

}  // namespace engine
