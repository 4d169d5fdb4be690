#pragma once
#include "camera.h"
#include "engine/render/gl/graphics.h"

namespace engine {

// Pictures in the world, particles and trails, as a camera sees them: the farthest first. Before its pass begins, since
// a picture may have to be taken first.
void GatherEffects(const Camera& camera, const PassLight& light, FlatMesh& to);

}  // namespace engine
