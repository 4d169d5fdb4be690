#pragma once
#include "map_triangles.h"

namespace engine {

// Removes vertices from flat surfaces where interpolation between the remaining ones gives almost the same light.
// `maxEdge` limits new edges, because fog and gloss are calculated at vertices, too.
void SimplifyTriangles(MapTriangles& triangles, float tolerance, float maxEdge);

}  // namespace engine
