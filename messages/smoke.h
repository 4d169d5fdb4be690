#pragma once
#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

// Whether a smoke grenade's cloud is between two players, which hides them from bots and crosshairs.
inline bool IsBetween(glm::vec3 cloud, glm::vec3 one, glm::vec3 other) {
  constexpr float thick = 2.5f;  // radius in metres
  const glm::vec3 way = other - one;
  const float along = std::clamp(glm::dot(cloud - one, way) / std::max(glm::dot(way, way), .01f), 0.f, 1.f);
  return glm::distance(one + way * along, cloud) < thick;
}
