#pragma once
#include "map_light.h"

namespace engine {

// Adaptive subdivision: splits flat triangles where the light between two vertices isn't the average of theirs. Edges
// shorter than `minEdge` stay whole.
void SplitByLight(MapTriangles& triangles, LightCache& cache, float minEdge, float tolerance);

// Replaces the index of each vertex's light with the light itself.
void BakeLight(MapTriangles& triangles, LightCache& cache);

}  // namespace engine
