// Checks whether clients' messages can be true. They are tolerant enough that honest players on a bad connection never
// notice them, and strict enough to make cheating pointless.
#pragma once
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

namespace servers {

inline bool IsReal(glm::vec3 place) {
  return std::isfinite(place.x) && std::isfinite(place.y) && std::isfinite(place.z);
}

inline bool AreNear(glm::vec3 one, glm::vec3 other, float reach) {
  constexpr float late = 15;  // metres that a player may have moved since the last message
  return glm::distance(one, other) <= reach + late;
}

}  // namespace servers
