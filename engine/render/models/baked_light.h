#pragma once
#include "map_light.h"

namespace engine {

// Splits flat faces where the light between two corners isn't the average of theirs. Edges shorter than `minEdge` stay
// whole.
void SplitByLight(MapTriangles& faces, LightCache& known, float minEdge, float tolerance);

// Replaces the index of each corner's light with the light itself: a byte for each colour.
void BakeLight(MapTriangles& faces, LightCache& known);

}  // namespace engine
