#pragma once
#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

// Whether a smoke grenade's cloud is between two players, which hides them from bots and crosshairs.
inline bool SmokeBlocksView(glm::vec3 cloud, glm::vec3 from, glm::vec3 to) {
  constexpr float radius = 2.5f;  // metres
  const glm::vec3 line = to - from;
  const float along = std::clamp(glm::dot(cloud - from, line) / std::max(glm::dot(line, line), .01f), 0.f, 1.f);
  return glm::distance(from + line * along, cloud) < radius;
}
