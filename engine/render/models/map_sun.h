#pragma once
#include <span>

#include "map_faces.h"

namespace engine {

// Works out which faces of a map lie wholly in the sun, and which wholly in the shade of others: the shadows of what
// stands still need not be looked up on them for each pixel. Most faces are one or the other. `others` throw shadows,
// too, but are no part of the map.
void FindSunlight(Model& map, glm::vec3 towardsSun, std::span<const MapPart> others = {});

}  // namespace engine
