#pragma once
#include "map_faces.h"

namespace engine {

// What is drawn of a map's faces, cut into cells. Its corners are multiples of `unit`.
enum class Looks { None, Painted, Lit };  // nobody sees what only throws shadows
ModelMesh MeshOf(const MapFaces& faces, float unit, Looks looks);

// What of the chunks follows from their faces. False: they don't fit them, as in a damaged file.
[[nodiscard]] bool MeasureChunks(ModelMesh& mesh, float unit);

}  // namespace engine
