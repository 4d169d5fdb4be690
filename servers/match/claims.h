// What players tell is believed when it can be true. Honest clients on a bad line must never feel that: it only takes
// the worth out of lies.
#pragma once
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

namespace servers {

inline bool IsReal(glm::vec3 place) {
  return std::isfinite(place.x) && std::isfinite(place.y) && std::isfinite(place.z);
}

inline bool AreNear(glm::vec3 one, glm::vec3 other, float reach) {
  constexpr float late = 15;  // metres that somebody may have gone since he was last heard of
  return glm::distance(one, other) <= reach + late;
}

}  // namespace servers
