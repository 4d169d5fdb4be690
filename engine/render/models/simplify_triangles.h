#pragma once
#include "fitted_light.h"

namespace engine {

// Removes vertices from flat surfaces where interpolation between the remaining ones gives almost the same light.
// `maxEdge` limits new edges, because fog and gloss are calculated at vertices, too. Returns the light at the removed
// vertices, by the triangle that they are in now.
std::vector<std::vector<LightSample>> SimplifyTriangles(MapTriangles& triangles, float tolerance, float maxEdge);

}  // namespace engine
