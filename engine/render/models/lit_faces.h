#pragma once
#include "map_light.h"

namespace engine {

// Cuts flat faces where the light between their corners is not what the corners say. Edges stay longer than `least`.
void CutByLight(MapFaces& faces, KnownLight& known, float least, float tolerance);

// In place of its number, each corner gets the light itself: a byte for each colour.
void TakeLight(MapFaces& faces, KnownLight& known);

}  // namespace engine
