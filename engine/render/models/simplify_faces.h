#pragma once
#include "map_faces.h"

namespace engine {

// Removes corners from flat faces where interpolation between the remaining ones gives almost the same light. `longest`
// limits new edges, because fog and gloss are calculated at corners, too.
void SimplifyFaces(MapFaces& faces, float tolerance, float longest);

}  // namespace engine
