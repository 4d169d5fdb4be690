#pragma once
#include "map_light.h"

namespace engine {

// Splits flat faces where the light between two corners isn't the average of theirs. Edges shorter than `least` stay
// whole.
void CutByLight(MapFaces& faces, KnownLight& known, float least, float tolerance);

// Replaces the index of each corner's light by the light itself: a byte for each colour.
void TakeLight(MapFaces& faces, KnownLight& known);

}  // namespace engine
