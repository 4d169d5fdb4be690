#pragma once
#include "map_triangles.h"

namespace engine {

// Removes corners from flat faces where interpolation between the remaining ones gives almost the same light. `longest`
// limits new edges, because fog and gloss are calculated at corners, too.
void SimplifyTriangles(MapTriangles& faces, float tolerance, float longest);

}  // namespace engine
