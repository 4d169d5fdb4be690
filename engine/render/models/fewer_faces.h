#pragma once
#include "map_faces.h"

namespace engine {

// Takes corners out of flat faces wherever those around them tell what light was there. `longest`: of new edges, since
// fog and what shines is worked out at corners, too.
void UseFewerFaces(MapFaces& faces, float tolerance, float longest);

}  // namespace engine
